/*
 * Builds the mind map that user 5 has at the start, a revision tree for book 11. Nested `node`
 * calls make the tree, and `seedMindMaps` turns the whole document into JSON text.
 */
import type {
  MindMapDocument,
  MindMapNode,
  MindMapNodeData,
} from '../../src/mindmap/document/mindMapDocument.ts'
import type { MindMapRecord } from '../../src/service/api/mindmap.ts'

export type MindMap = MindMapRecord & { userId: number }

/**
 * `data` is spread last, so it can replace the default `text` or `expand`. Children come after it:
 * a node that has some needs `{}` in between even if it adds nothing.
 */
const node = (text: string, data: MindMapNodeData = {}, ...children: MindMapNode[]): MindMapNode => ({
  data: { text, expand: true, ...data },
  children,
})

/** What a student has made of 《线性代数》 before an exam. */
const review: MindMapDocument = {
  root: node(
    '线性代数·期末复习',
    { icon: ['sign2_9'] },
    node(
      '行列式',
      { tag: ['必考'] },
      node('按行展开', { icon: ['progress_8'] }),
      node('性质：换行变号', {
        note: '**口诀**：换一次，变一次号。\n\n- 两行相同，值为 0\n- 某行乘 k，值也乘 k',
      }),
    ),
    node(
      '矩阵',
      { icon: ['priority_1'] },
      node('乘法不能交换'),
      node('求逆矩阵', { tag: ['易错', '计算量大'] }, node('初等行变换'), node('伴随矩阵')),
    ),
    node(
      '线性方程组',
      { icon: ['priority_2'] },
      node('消元法', {
        hyperlink: 'https://zh.wikipedia.org/wiki/高斯消去法',
        hyperlinkTitle: '高斯消去法',
      }),
      node('解的个数看秩', { fillColor: '#f1e4ca' }),
    ),
    node('特征值', { icon: ['study_2'] }, node('先求特征方程'), node('对角化的条件')),
  ),
  theme: { template: 'classicBlue', config: {} },
  layout: 'logicalStructure',
  config: {},
  view: {},
}

/**
 * Both `raw` and `noteIds` hold JSON text, not objects. Each call makes a new list, so changing a
 * record leaves `review` as it was.
 */
export const seedMindMaps = (): MindMap[] => [
  { id: 1, userId: 5, bookId: 11, raw: JSON.stringify(review), noteIds: '[]' },
]
