/** `sum(items, ({ valor }) => valor)` */
export const sum = <Item>(items: readonly Item[], of: (item: Item) => number): number => items.reduce((total, item) => total + of(item), 0);
