/*
 * Builds the lines in which reviewers compare a textbook with the publisher's own record. For each
 * entry of `FIELDS` it reads the book's value and, where the publisher has a counterpart, that
 * value too, then decides whether the line is kept and whether it is marked. What is shown and
 * what is compared are prepared apart, so spaces or trailing zeros don't count as differences.
 */
import dayjs from 'dayjs'
import { toList } from '@/service/http/readForms'
import type { ErpBookData, ReviewItem } from '@/service/api/reviews'

type Descriptor = { label: string } & ({ key: keyof ReviewItem } | { authorType: number })

/** What reviewers compare, and under which name the publisher's own system has it. */
const FIELDS: (Descriptor & { erp?: keyof ErpBookData })[] = [
  { key: 'objectName', label: '书名', erp: 'name' },
  { authorType: 0, label: '主编', erp: 'author' },
  { authorType: 1, label: '副主编', erp: 'viceAuthor' },
  { authorType: 2, label: '编著' },
  { authorType: 3, label: '主审' },
  { authorType: 4, label: '执行编辑' },
  { authorType: 5, label: '数字编辑' },
  { key: 'objectIsbn', label: 'ISBN', erp: 'isbn' },
  { key: 'objectOrganizationName', label: '合作院校' },
  { key: 'objectPublishDate', label: '出版日期' },
  { key: 'objectBookStateName', label: '出版状态' },
  { key: 'wordCnt', label: '字数(千字)', erp: 'wordCnt' },
  { key: 'objectPrice', label: '定价', erp: 'price' },
]

const trim = (value: unknown) => String(value ?? '').trim()
/**
 * Zero-width characters go as well: they can't be seen, yet would make equal titles differ.
 */
const compact = (text: string) => text.replace(/[\u200B-\u200D\uFEFF\s]/g, '')

function readNames({ authorMappings }: ReviewItem, role: number) {
  const names = toList<NonNullable<typeof authorMappings>[number]>(authorMappings)
    .filter(({ authorType }) => Number(authorType) === role)
    .flatMap(({ authorName, name }) => trim(authorName) || trim(name) || [])
  // Roles 0 and 1 are joined with a space, the others without: 王远 李青, but 甲乙.
  return names.join(role < 2 ? ' ' : '')
}

function readValue(item: ReviewItem, field: Descriptor) {
  if ('authorType' in field) return readNames(item, field.authorType)
  const value = trim(item[field.key])
  const isDate = field.key === 'objectPublishDate' && value && dayjs(value).isValid()
  return isDate ? dayjs(value).format('YYYY-MM-DD HH-mm-ss') : value
}

const normalize = (value: unknown) => {
  const text = trim(value)
  if (!text) return undefined
  // Numeric text becomes a number, so "49.80" equals 49.8; other text is compared without spaces.
  return Number.isNaN(Number(text)) ? compact(text) : Number(text)
}

function readErp(erp: ErpBookData, key: keyof ErpBookData) {
  const text = trim(erp[key])
  if (key === 'price' && text && !Number.isNaN(Number(text))) return Number(text).toFixed(2)
  // A lone dash counts as no value, so it marks nothing.
  return text === '-' ? '' : text
}

/** A textbook's data line by line, beside those of the publisher's own system if they are at hand. */
export const compareWithErp = (item: ReviewItem, erp?: ErpBookData) =>
  FIELDS.flatMap(field => {
    const value = readValue(item, field)
    const erpValue = erp && field.erp ? readErp(erp, field.erp) : ''
    // Author lines without names are dropped, except 副主编 when the publisher names one.
    const isKnown = !('authorType' in field) || value || (field.authorType === 1 && erpValue)
    if (!isKnown) return []
    const isNumber = field.erp === 'price' || field.erp === 'wordCnt'
    const differs =
      isNumber && 'key' in field
        ? !!erp && erp[field.erp!] !== undefined && normalize(item[field.key]) !== normalize(erp[field.erp!])
        : !!erpValue && compact(value) !== compact(erpValue)
    // The dash is put in only after comparing, so it never counts as a value.
    return { label: field.label, value: value || '-', erpValue, differs }
  })
