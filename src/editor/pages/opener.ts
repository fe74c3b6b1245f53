import type { UploadedFile } from '@/service/files/uploadedFile'

/** What the pages of the editor's dialogs tell their opener. */
type Report =
  | { dialogAction: 'getEditorId' }
  | { dialogAction: 'uploadFile'; requestId: string; file: File }
  | { dialogAction: 'fileUploaded'; file: UploadedFile; editorId?: string }
  | { dialogAction: 'fileDeleted'; fileKey: string | null; editorId?: string }
  | { dialogAction: 'insertContent'; content: string }
  | { dialogAction: 'close' }

/** What the opener answers. */
export type Answer =
  | { dialogAction: 'editorIdResponse'; editorId: string }
  | { dialogAction: 'uploadSuccess'; requestId: string; url: string; data: Record<string, unknown> }
  | { dialogAction: 'uploadError'; requestId: string; error: string }

/** These pages may lie on another host than the editor: the page that framed them is the one to talk to. */
const openerOrigin = document.referrer ? new URL(document.referrer).origin : '*'

export const tellOpener = (report: Report) => parent.postMessage(report, openerOrigin)

/** Hears the opener and nobody else. */
export const listenToOpener = (handle: (answer: Answer) => void) =>
  addEventListener('message', ({ source, data }: MessageEvent<Answer | null>) => {
    if (source === parent && data?.dialogAction) handle(data)
  })
