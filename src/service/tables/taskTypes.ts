/** A kind of task: how the API numbers (`type`) and names it (`taskType`), and how screens show it. */
export interface TaskTypeInfo {
  name: string
  icon: string
  type: number
  taskType: string
  color?: string
}

/** For statistics and reports. The first row stands for all tasks. */
export const TASK_TYPE_STATS: TaskTypeInfo[] = [
  { name: '总任务数', icon: '', type: 66, taskType: 'count', color: '#fff' },
  { name: '内容阅读', icon: 'icon-r-text', type: 0, taskType: 'text', color: '#0048BC' },
  { name: '教学资料', icon: 'icon-r-source', type: 1, taskType: 'file', color: '#F3246B' },
  { name: '讨论', icon: 'icon-r-post', type: 6, taskType: 'post', color: '#0B97A0' },
  { name: '实训', icon: 'icon-r-code', type: 3, taskType: 'code', color: '#E97D38' },
  { name: '视频', icon: 'icon-r-video', type: 5, taskType: 'video', color: '#0082DC' },
  { name: '作业', icon: 'icon-r-work', type: 2, taskType: 'work', color: '#2EA441' },
  { name: '考试', icon: 'icon-r-exam', type: 4, taskType: 'exam', color: '#7950B1' },
]

/** For menus and task cards, in their order. */
export const TASK_TYPES: TaskTypeInfo[] = [
  { name: '内容阅读', icon: 'icon-r-text', type: 0, taskType: 'text' },
  { name: '视频', icon: 'icon-r-video', type: 5, taskType: 'video' },
  { name: '教学资料', icon: 'icon-r-source', type: 1, taskType: 'file' },
  { name: '实训', icon: 'icon-r-code', type: 3, taskType: 'code' },
  { name: '讨论', icon: 'icon-r-post', type: 6, taskType: 'post' },
  { name: '作业', icon: 'icon-r-work', type: 2, taskType: 'work' },
  { name: '考试', icon: 'icon-r-exam', type: 4, taskType: 'exam' },
]

/** The row of a task type ("task"), or its number, icon or name. Nothing for a type that has no row. */
export function getTaskTypeInfo(taskType: string | undefined, want: 'task'): TaskTypeInfo | undefined
export function getTaskTypeInfo(taskType: string | undefined, want: 'type'): number | undefined
export function getTaskTypeInfo(taskType: string | undefined, want?: 'icon' | 'name'): string | undefined
export function getTaskTypeInfo(
  taskType: string | undefined,
  want: 'task' | 'type' | 'icon' | 'name' = 'name',
) {
  const row = TASK_TYPES.find(one => one.taskType === taskType)
  return want === 'task' ? row : row?.[want]
}
