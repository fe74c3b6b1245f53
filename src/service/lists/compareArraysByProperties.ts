/** Whether two lists are equally long and their items agree in the given fields, place by place. */
export const compareArraysByProperties = <Item>(first: Item[], second: Item[], fields: (keyof Item)[]) =>
  first.length === second.length &&
  first.every((item, index) => fields.every(field => item[field] === second[index]![field]))
