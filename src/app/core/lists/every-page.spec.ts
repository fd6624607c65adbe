/*
 * Feeds `everyPage` and `listToEnd` with prepared answers and checks which rows come out and how
 * many requests that took. `read` reduces a result to a short text and a number, so that a case
 * fits in a line: "abc" stands for three rows, 2 for two requests. The number matters as much as
 * the rows, as it shows when reading stops or begins again.
 */
import { ApiService, ListAnswer, Query } from '@core/api/api-service';
import { of } from 'rxjs';
import { everyPage, EveryPageOptions, listToEnd } from './every-page';

type Row = { _id: string } | { texto: string };
const ids = (text: string): Row[] => text.split('').map((_id) => ({ _id }));

/** What the backend gives, page by page, and how often it was asked. */
async function read(answers: (Partial<ListAnswer<Row>> | null)[], options: EveryPageOptions = { size: 2 }): Promise<[string, number]> {
  let asked = 0;
  // Past the end the last answer is given again and again, like a backend that ignores the page.
  // Reading has to stop by itself.
  const rows = await everyPage(() => of(answers[Math.min(asked++, answers.length - 1)] ?? null), options);
  return [rows.map((row) => Object.values(row)[0]!).join(''), asked];
}

// Where somebody came, the total goes from 4 to 5 at the second request, so "ab" and "bc" are
// thrown away. The second try reads "za", "bc" and "d", which makes five requests. Rows without a
// name are compared by all they say, but not within the first page, so both "x" stay.
it.each<[string, (Partial<ListAnswer<Row>> | null)[], [string, number]]>([
  [
    'a list with its total',
    [
      { items: ids('ab'), total: 3 },
      { items: ids('c'), total: 3 },
    ],
    ['abc', 2],
  ],
  [
    'one of which less comes than was asked for',
    [
      { items: ids('a'), total: 2 },
      { items: ids('b'), total: 2 },
    ],
    ['ab', 2],
  ],
  ['a list without', [{ items: ids('ab') }, { items: ids('cd') }, { items: [] }], ['abcd', 3]],
  ['no answer at all', [null], ['', 1]],
  ['a backend that knows no pages and gives no total', [{ items: ids('ab') }], ['ab', 2]],
  ['rows without a name', [{ items: [{ texto: 'x' }, { texto: 'x' }] }, { items: [{ texto: 'y' }] }], ['xxy', 2]],
  [
    'again, when somebody came meanwhile and pushed others on',
    [
      { items: ids('ab'), total: 4 },
      { items: ids('bc'), total: 5 },
      { items: ids('za'), total: 5 },
      { items: ids('bc'), total: 5 },
      { items: ids('d'), total: 5 },
    ],
    ['zabcd', 5],
  ],
  [
    'again, when somebody went and others moved up unseen',
    [
      { items: ids('ab'), total: 4 },
      { items: ids('d'), total: 3 },
      { items: ids('bc'), total: 3 },
      { items: ids('d'), total: 3 },
    ],
    ['bcd', 4],
  ],
  [
    'again, when the last one moved up unseen',
    [
      { items: ids('ab'), total: 3 },
      { items: [], total: 2 },
      { items: ids('bc'), total: 2 },
    ],
    ['bc', 3],
  ],
  [
    'only once again, however the list goes on changing, and nobody twice',
    [
      { items: ids('ab'), total: 4 },
      { items: ids('bc'), total: 4 },
      { items: ids('ab'), total: 4 },
      { items: ids('bc'), total: 5 },
      { items: ids('d'), total: 5 },
    ],
    ['abcd', 6],
  ],
])('reads %s', async (_, answers, read_) => {
  // In the last case the first try ends at "bc", as "b" is known already. The second goes on in
  // spite of the new total: after "d" it has 4 of 5 rows, asks a sixth time, gets "d" again and
  // stops.
  expect(await read(answers)).toEqual(read_);
});

it('stops at its cap', async () => {
  // Two rows are fewer than 3, so a second page is read. That makes four, and the last is cut off.
  expect(await read([{ items: ids('ab') }, { items: ids('cd') }], { size: 2, cap: 3 })).toEqual(['abc', 2]);
});

it('asks for the next page only where a list has outgrown its limit', () => {
  const asked: Query[] = [];
  const list = (_: string, query: Query) => {
    asked.push(query);
    return of({ items: ids(query['page'] ? 'c' : 'ab'), total: 3 });
  };
  const read: unknown[] = [];
  listToEnd<Row>({ list } as unknown as ApiService, '/cartas', { limit: 2 }).subscribe((answer) => read.push(answer));
  // Without a limit the size is infinite and no page would ever count as full. It is the total of
  // 3 against two rows that asks for page 2.
  listToEnd<Row>({ list } as unknown as ApiService, '/cartas').subscribe();
  expect([asked, read]).toEqual([[{ limit: 2 }, { limit: 2, page: 2 }, {}, { page: 2 }], [{ items: ids('abc'), total: 3 }]]);
});

it('tells how many there are where the backend gives no more of them', () => {
  const read: unknown[] = [];
  // The second answer brings nothing new and ends the reading with two rows, while `total` keeps
  // the larger number.
  const list = () => of({ items: ids('ab'), total: 812 });
  listToEnd<Row>({ list } as unknown as ApiService, '/cartas', { limit: 2 }).subscribe((answer) => read.push(answer));
  expect(read).toEqual([{ items: ids('ab'), total: 812 }]);
});
