/*
 * Answers list and upload calls from made-up data in the browser, taking the place of ApiService
 * where a section provides it. A call builds its value at once, then answer holds it back for a
 * time and for as long as animo demands. The signal animo is shared by the requests of an
 * instance, so changing it also affects those already under way.
 */
import { Injectable, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { ApiService, ArchivoSubido, Query } from '@core/api/api-service';
import { foldForMatch } from '@core/lists/word-filter';
import { first, Observable, of, switchMap, throwError, timer } from 'rxjs';

const NOMBRES = 'ANDRÉS FELIPE,YULIANA,JHON  JAIRO,LUZ MARINA,CARLOS ALBERTO,MARÍA FERNANDA,ÓSCAR IVÁN,SANDRA MILENA,ANA'.split(',');
const APELLIDOS = 'CAICEDO RENTERÍA,MONTOYA GIL,VALENCIA OCORÓ,HURTADO DE PEÑA,QUIÑONES,LUCUMÍ ANGULO,BERMÚDEZ,CARABALÍ'.split(',');
const SEDES = 'CONJUNTO EL BOSQUE II PH,HOSPITAL SAN JUAN,BODEGA YUMBO,CENTRO COMERCIAL LA 14,EDIFICIO SAMANES'.split(',');

/**
 * Nine first names by eight surnames give 72 people, with ids from p00 to p87. The steps 7919 and
 * 104729 keep the cedulas apart: p12 gets 1144038217 + 7919 + 2 × 104729 = 1144255594.
 */
const PERSONAS = NOMBRES.flatMap((nombres, i) =>
  APELLIDOS.map((apellidos, j) => ({ _id: `p${i}${j}`, nombres, apellidos, cedula: String(1144038217 + i * 7919 + j * 104729) })),
);

export type Animo = 'normal' | 'lenta' | 'muda' | 'caida';

/** A small backend inside the page, that can have a bad day: slow and out of order, silent until that changes, or gone. */
@Injectable()
export class RedDePrueba extends ApiService {
  readonly animo = signal<Animo>('normal');
  /**
   * toObservable needs an injection context, which a field initializer has. It repeats the latest
   * value to late subscribers, so a request that subscribes after its wait still learns the
   * present mood.
   */
  private readonly animos = toObservable(this.animo);
  private requests = 0;

  override list<T>(path: string, query: Query = {}): Observable<T> {
    return this.answer({ items: this.itemsOf(path, query) } as T);
  }

  override upload(_scope: string, file: File): Observable<ArchivoSubido> {
    return this.answer({ url: URL.createObjectURL(file) });
  }

  /**
   * The wait is fixed when the call is made, but the mood is read after it: a request started
   * under normal fails if caida is set within its 120 ms. Under muda it hangs until another mood
   * arrives, and first then ends the subscription. Status 0 is what HttpClient reports when no
   * response came.
   */
  private answer<T>(value: T): Observable<T> {
    // Each second answer overtakes the one before it.
    const wait = this.animo() !== 'lenta' ? 120 : ++this.requests % 2 ? 3000 : 800;
    return timer(wait).pipe(
      switchMap(() => this.animos),
      first((animo) => animo !== 'muda'),
      switchMap((animo) => (animo === 'caida' ? throwError(() => ({ status: 0 })) : of(value))),
    );
  }

  private itemsOf(path: string, { search, ids, limit }: Query): object[] {
    switch (path) {
      case '/employees/by-ids':
        return PERSONAS.filter(({ _id }) => _id === ids);
      case '/employees': {
        const words = foldForMatch(search).split(' ');
        // A person matches when each word occurs somewhere in the joined values, in whatever
        // order, so a surname may be typed before a first name. An empty word is contained in
        // every text and rules nobody out.
        const matches = PERSONAS.filter((persona) => words.every((word) => foldForMatch(Object.values(persona).join(' ')).includes(word)));
        // Without a limit, Number gives NaN and slice returns an empty list, so callers of this
        // path must send one.
        return matches.slice(0, Number(limit));
      }
      case '/un':
        // As many as a large company has.
        return Array.from({ length: 480 }, (_, index) => ({
          _id: `u${index}`,
          nombre: `${SEDES[index % SEDES.length]} ${index + 1}`,
          codigo: `UN-${101 + index}`,
        }));
      default:
        return ['Valle del Cauca', 'Cundinamarca', 'Cauca'].map((label, index) => ({ _id: `c${index}`, label }));
    }
  }
}
