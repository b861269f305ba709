/** A tree by numbered branches. Each change gives a new tree that shares what did not change. */
export class IndexedTree<Value> {
  private readonly value: Value | null
  private readonly children: ReadonlyMap<number, IndexedTree<Value>>

  constructor(
    value: Value | null = null,
    children: ReadonlyMap<number, IndexedTree<Value>> = new Map(),
  ) {
    this.value = value
    this.children = children
  }

  getValue(): Value | null {
    return this.value
  }
  getChildren(): ReadonlyMap<number, IndexedTree<Value>> {
    return this.children
  }
  getChild(index: number): IndexedTree<Value> | undefined {
    return this.children.get(index)
  }
  /** 0 when there are no children. */
  getHighestIndex(): number {
    return Math.max(0, ...this.children.keys())
  }

  findChild([index, ...rest]: readonly number[]): IndexedTree<Value> | undefined {
    return index === undefined ? this : this.getChild(index)?.findChild(rest)
  }

  updateChild([index, ...rest]: readonly number[], value: Value): IndexedTree<Value> {
    if (index === undefined) return new IndexedTree(value, this.children)
    return this.withChild(index, this.childOrNew(index).updateChild(rest, value))
  }

  addChild([index, ...rest]: readonly number[], subtree: IndexedTree<Value>): IndexedTree<Value> {
    if (index === undefined) return this
    if (rest.length === 0) return this.withChild(index, subtree)
    return this.withChild(index, this.childOrNew(index).addChild(rest, subtree))
  }

  private childOrNew(index: number): IndexedTree<Value> {
    return this.getChild(index) ?? new IndexedTree()
  }

  private withChild(index: number, child: IndexedTree<Value>): IndexedTree<Value> {
    return new IndexedTree(this.value, new Map(this.children).set(index, child))
  }
}
