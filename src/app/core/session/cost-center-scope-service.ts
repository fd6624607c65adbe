import { computed, inject, Injectable, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { idOf } from '@core/names/references';
import { Subscription } from 'rxjs';

interface MeAnswer {
  user?: {
    role?: string | null;
    employee?: {
      /** Cost centres, or just their identifiers. */
      master_centros_costo?: readonly unknown[] | null;
      master_cc_todos?: boolean;
      is_superadmin?: boolean;
    } | null;
  } | null;
}

/** The cost centres that the user works for, by which a screen narrows its choices. What may be seen, the backend decides. */
@Injectable({ providedIn: 'root' })
export class CostCenterScopeService {
  private readonly api = inject(ApiService);
  private request = Subscription.EMPTY;

  /** Not limited to some cost centres. */
  readonly todo = signal(true);
  readonly ccIds = signal<readonly string[]>([]);
  /** The only one, where there is just one. */
  readonly ccUnico = computed(() => (!this.todo() && this.ccIds().length === 1 ? (this.ccIds()[0] ?? null) : null));
  /** Without any: nothing can be filed by cost centre. */
  readonly sinCc = computed(() => !this.todo() && !this.ccIds().length);

  /** Call it when a screen opens. */
  cargar(): void {
    this.request.unsubscribe();
    this.request = this.api.get<MeAnswer | null>('/auth/me').subscribe({
      next: (answer) => {
        const user = answer?.user;
        const employee = user?.employee;
        this.ccIds.set((employee?.master_centros_costo ?? []).map((item) => idOf(item) ?? String(item)));
        this.todo.set(user?.role === 'superadmin' || employee?.is_superadmin === true || employee?.master_cc_todos === true);
      },
      error: () => {
        this.ccIds.set([]);
        this.todo.set(true);
      },
    });
  }
}
