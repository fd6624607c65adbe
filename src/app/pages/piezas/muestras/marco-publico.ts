import { ChangeDetectionStrategy, Component } from '@angular/core';
import { PublicFrame } from '@shared/page/public-frame';

/** A whole page, as outsiders open it from a link. */
@Component({
  selector: 'mv-marco-publico',
  imports: [PublicFrame],
  template: `
    <mv-public-frame title="Radicar PQRS" help="Cuéntenos qué pasó: le respondemos en 15 días hábiles.">
      <p band>Vehículo ABC123 · conductor Luis Gil · <a class="underline" href="tel:3155550101">315 555 0101</a></p>
      <section class="card p-5">Aquí va el formulario.</section>
      <section class="card p-5">Y aquí lo que sigue.</section>
      <p under>Sus datos se tratan según la política de la empresa.</p>
    </mv-public-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MarcoPublico {}
