import { instantOf } from '@core/days/days';
import { placeOf, PosicionEnVivo } from './persona-en-vivo';

interface Conocida {
  /** As the last list had it, and the moment for which that holds. */
  item: PosicionEnVivo;
  since: number;
  /** What live reports said after it, each field with its moment. */
  readonly said: Map<string, { value: unknown; at: number }>;
  /** When the last live report came in. */
  heard: number;
  /** All of it together. */
  now: PosicionEnVivo;
}

/**
 * The newest word of everybody. A list replaces what was known of a person, as a backend may leave out what no longer
 * holds; over it lies only what a live report has said since, with its place as a whole.
 */
export class UltimosReportes {
  private readonly people = new Map<string, Conocida>();
  /** The last report of each person whose phone was ahead of this computer, and when it came in. */
  private readonly ahead = new Map<string, { told: number; at: number }>();

  of(id: string): PosicionEnVivo | undefined {
    return this.people.get(id)?.now;
  }

  all(): PosicionEnVivo[] {
    return [...this.people.values()].map(({ now }) => now);
  }

  /** A live report that has just come in. */
  reported(report: PosicionEnVivo, now = Date.now()): PosicionEnVivo {
    const person = this.know(report.employee_id);
    const [{ lat, lng, location, ...others }, at] = this.dated(report, now);
    for (const [field, value] of Object.entries(placeOf(report) ? { ...others, lat, lng, location } : others)) {
      if (at >= (person.said.get(field)?.at ?? person.since)) person.said.set(field, { value, at });
    }
    person.heard = now;
    return together(person);
  }

  /** Who is live, as it was asked for. Whoever isn't in there has gone, but for the one to keep and who reported since. */
  answered(items: readonly PosicionEnVivo[], asked: number, keep: string | null): void {
    const answered = new Set(items.map(({ employee_id }) => employee_id));
    for (const [id, { heard }] of this.people) if (!answered.has(id) && id !== keep && heard < asked) this.people.delete(id);
    for (const item of items) {
      const person = this.know(item.employee_id);
      [person.item, person.since] = this.dated(item, asked);
      for (const [field, { at }] of person.said) if (at <= person.since) person.said.delete(field);
      together(person);
    }
  }

  private know(employee_id: string): Conocida {
    const known = this.people.get(employee_id);
    if (known) return known;
    const item = { employee_id };
    const person = { item, since: 0, said: new Map(), heard: 0, now: item };
    this.people.set(employee_id, person);
    return person;
  }

  /** With the moment at which it held. One out of the future counts for when it was first seen, as does one without a time. */
  private dated(report: PosicionEnVivo, seen: number): [PosicionEnVivo, at: number] {
    const told = instantOf(report.ts)?.getTime() ?? seen;
    if (told <= seen) return [report, told];
    const before = this.ahead.get(report.employee_id);
    const at = before?.told === told ? before.at : seen;
    this.ahead.set(report.employee_id, { told, at });
    return [{ ...report, ts: new Date(at).toISOString() }, at];
  }
}

function together(person: Conocida): PosicionEnVivo {
  const said = [...person.said].map(([field, { value }]) => [field, value] as const);
  person.now = { ...person.item, ...Object.fromEntries(said) };
  return person.now;
}
