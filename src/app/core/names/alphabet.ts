const spanish = new Intl.Collator('es', { sensitivity: 'base', numeric: true });

/** Sorts names as people look them up: accents and capitals don't count, and "Torre 9" stands before "Torre 10". */
export const alphabetically = (a: string, b: string): number => spanish.compare(a, b);
