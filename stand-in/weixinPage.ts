/*
 * Renders a page with one link for each choice and returns it as a finished response; `html`
 * escapes the names and addresses put into it, but takes the nested links as markup.
 */
import { html } from 'hono/html'

/** Asks who signs in. Each choice leads back to the platform with a code. */
export async function weixinPage(choices: { name: string; address: string }[]) {
  // `html` may give a promise, depending on what is put into it, so it is awaited before the text
  // is used.
  const page = await html`<!doctype html>
    <html lang="zh-CN">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width" />
      <title>微信授权</title>
      <style>
        body {
          margin: 0;
          padding: 64px 24px;
          color: #242a31;
          background: #f4f8fb;
          font: 16px/26px sans-serif;
          text-align: center;
        }
        h1 {
          margin: 0 0 8px;
          font-size: 20px;
        }
        a {
          display: block;
          max-width: 320px;
          margin: 12px auto;
          padding: 12px;
          border-radius: 10px;
          color: #fff;
          background: #07a35a;
          text-decoration: none;
        }
      </style>
      <h1>微信授权</h1>
      <p>请选择以谁的身份继续</p>
      ${choices.map(({ name, address }) => html`<a href="${address}">${name}</a>`)}
    </html>`
  // `html` gives a marked string object, which `String` turns into plain text for the body.
  return new Response(String(page), { headers: { 'content-type': 'text/html; charset=utf-8' } })
}
