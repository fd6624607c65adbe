import { inject, Signal, signal, WritableSignal } from '@angular/core';
import { friendlyHttpError } from '@core/api/http-errors';
import { Messages } from '@core/messages/messages';
import { Observable } from 'rxjs';
import { draft } from './draft';
import { Openings } from './openings';
import { Operation, operation } from './operation';

export interface SettingsFormOptions<Settings extends object> {
  read: () => Observable<Settings>;
  /** Takes them whole. */
  write: (settings: Settings) => Observable<unknown>;
  /** What is wrong: it is told, and nothing is sent. */
  check?: (settings: Settings) => string | null;
  saved: string;
  /** Title of a failure, and what is said where the backend gives no reason. */
  failed: string;
  notRead: string;
  notSaved: string;
}

export interface SettingsForm<Settings extends object> {
  readonly visible: WritableSignal<boolean>;
  /** What the fields change in place; nothing before it was read. */
  readonly form: Signal<Settings | null>;
  readonly reading: Operation;
  readonly saving: Operation;
  /** Reads the settings, then shows them. */
  readonly open: () => void;
  readonly save: () => void;
}

/**
 * The company's one set of settings for something, in a dialog that opens once they were read. What somebody else
 * changed meanwhile stays:
 *
 *   protected readonly config = settingsForm<ConfigFirma>({ read: this.firma.config, write: this.firma.guardarConfig, … });
 *
 *   <mv-form-dialog header="Configuración" [of]="config" (save)="config.save()">
 */
export function settingsForm<Settings extends object>(options: SettingsFormOptions<Settings>): SettingsForm<Settings> {
  const messages = inject(Messages);
  const openings = new Openings();
  const reading = operation();
  const saving = operation(openings);
  const visible = signal(false);
  const settings = draft<Settings>();
  const tell = (error: unknown, fallback: string): void => {
    messages.error(options.failed, friendlyHttpError(error, fallback), { life: 6000 });
  };

  return {
    visible,
    form: settings.form,
    reading,
    saving,
    open: () => {
      reading.run(options.read(), {
        done: (stored) => {
          openings.next();
          settings.start(stored);
          visible.set(true);
        },
        failed: (error) => {
          tell(error, options.notRead);
        },
      });
    },
    save: () => {
      const typed = settings.form();
      if (!typed) return;
      const finding = options.check?.(typed);
      if (finding) {
        messages.warn(finding);
        return;
      }
      saving.run(settings.save(options), {
        done: (_, here) => {
          if (here) visible.set(false);
          messages.success(options.saved);
        },
        failed: (error) => {
          tell(error, options.notSaved);
        },
      });
    },
  };
}
