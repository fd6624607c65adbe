import { booleanAttribute, ChangeDetectionStrategy, Component, input } from '@angular/core';

/**
 * The frame of pages that outsiders open from a link, made for phones: a band that says what it is about, below it
 * cards in one column. It brings nothing of the kit along.
 *
 *   <mv-public-frame title="Radicar PQRS" help="Le respondemos en 15 días hábiles.">
 *     <p band>Vehículo ABC123 · <a href="tel:…">…</a></p>
 *     <strong side>12:45</strong>
 *     <section class="card p-5">…</section>
 *     <p under>Marovia trata sus datos según su política.</p>
 *   </mv-public-frame>
 */
@Component({
  selector: 'mv-public-frame',
  template: `
    <header class="border-b-4 border-oro bg-marca text-white" [class]="stays() ? 'sticky top-0 z-10' : ''">
      <div class="mx-auto flex items-center gap-4 px-4 py-5" [style.max-width]="width()">
        <img src="/assets/brand/logo_white.png" alt="Marovia" width="48" height="48" class="shrink-0" [class.max-sm:hidden]="stays()" />
        <div class="min-w-0 flex-1 text-sm break-words text-white/85">
          <h1 class="text-xl leading-7 font-semibold tracking-tight text-white">{{ title() }}</h1>
          @if (help()) {
            <p>{{ help() }}</p>
          }
          <ng-content select="[band]" />
        </div>
        <ng-content select="[side]" />
      </div>
    </header>
    <main class="mx-auto grid grid-cols-[minmax(0,1fr)] gap-4 px-4 py-5 sm:py-8" [style.max-width]="width()">
      <ng-content />
    </main>
    <footer class="mx-auto px-4 pb-8 text-center text-xs text-surface-500 dark:text-surface-400" [style.max-width]="width()">
      <ng-content select="[under]" />
    </footer>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PublicFrame {
  readonly title = input.required<string>();
  readonly help = input('');
  /** The band stays in sight; a phone has no room for the logo then. */
  readonly stays = input(false, { transform: booleanAttribute });
  /** Of its column, at most. */
  readonly width = input('42.5rem');
}
