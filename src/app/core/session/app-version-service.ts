/*
 * Holds the version to show and its release notes in signals, starting from a fixed version until
 * the backend names another. load asks only the first time, and refresh clears that mark to ask
 * again.
 */
import { inject, Injectable, signal } from '@angular/core';
import { ApiService } from '@core/api/api-service';
import { Subscription } from 'rxjs';

const FALLBACK_VERSION = '0.1.0';

interface VersionAnswer {
  latest?: { version?: string; notas_html?: string | null } | null;
}

/** The published version of this console. */
@Injectable({ providedIn: 'root' })
export class AppVersionService {
  private readonly api = inject(ApiService);
  private request = Subscription.EMPTY;
  private loaded = false;

  readonly version = signal(FALLBACK_VERSION);
  /** What the latest release brought, as rich text. */
  readonly notasHtml = signal<string | null>(null);

  /** Asks once per page. */
  load(): void {
    if (this.loaded) return;
    // Set before the answer, so a failed request isn't repeated until refresh is called.
    this.loaded = true;
    // Drops a request still under way, whose late answer could overwrite the newer one.
    this.request.unsubscribe();
    this.request = this.api.get<VersionAnswer | null>('/versiones/check?app=master&plataforma=web').subscribe({
      next: (answer) => {
        const latest = answer?.latest;
        // Without a version, both signals keep what they had.
        if (!latest?.version) return;
        this.version.set(latest.version);
        this.notasHtml.set(latest.notas_html ?? null);
      },
      error: () => undefined,
    });
  }

  /** After a release. */
  refresh(): void {
    this.loaded = false;
    this.load();
  }
}
