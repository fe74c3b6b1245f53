const OFFICE_FILES = ['.ppt', '.pptx', '.doc', '.docx', '.xls', '.xlsx', '.pdf', '.md']

/** Whether files with this extension (with its leading dot) can be previewed as documents. */
export const isOfficeFile = (extension = '') => OFFICE_FILES.includes(extension.toLowerCase())
