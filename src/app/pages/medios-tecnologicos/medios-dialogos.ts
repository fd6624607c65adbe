import { ChangeDetectionStrategy, Component, computed, inject, output, signal } from '@angular/core';
import { fetchedPart } from '@core/fetched-part';
import { idOf } from '@core/names/references';
import { AuthService } from '@core/session/auth-service';
import { CatalogoElementos } from './catalogo-elementos';
import { ImportarMedios } from './importar/importar-medios';
import type { MedioTecnologico } from './medio-tecnologico';
import { MedioForm } from './equipo/medio-form';
import { MedioHv } from './equipo/medio-hv';
import type { ReporteCampo } from './reporte-campo';
import { ReporteGestion } from './reporte-gestion';
import { Preseleccion } from './requerimiento/campos-requerimiento';
import { RequerimientoForm } from './requerimiento/requerimiento-form';
import type { RequerimientoMedio } from './requerimiento-medio';

/** Every dialog of the register. One that is opened works on the record that it was opened for. */
@Component({
  selector: 'mv-medios-dialogos',
  imports: [CatalogoElementos, ImportarMedios, MedioForm, MedioHv, ReporteGestion, RequerimientoForm],
  template: `
    @defer (when equipos()) {
      <mv-medio-form
        [(visible)]="equipoFormAbierto"
        [medio]="equipoEditando()"
        (guardado)="equipoGuardado.emit()"
        (rechazado)="rechazado.emit()"
      />
      <mv-medio-hv [(visible)]="hvAbierta" [medioId]="hvMedioId()" />
    }
    @defer (when trabajos()) {
      <mv-requerimiento-form
        [(visible)]="reqFormAbierto"
        [requerimiento]="reqEditando()"
        [preseleccion]="preseleccionReq()"
        [puedeEditar]="puedeEditar()"
        (guardado)="requerimientoGuardado.emit()"
        (rechazado)="rechazado.emit()"
      />
      <mv-reporte-gestion
        [(visible)]="reporteAbierto"
        [reporte]="reporteSel()"
        [puedeAbrir]="puedeCrear()"
        [puedeDescartar]="puedeEditar()"
        (gestionado)="gestionado.emit()"
        (rechazado)="rechazado.emit()"
      />
    }
    @defer (when cargas()) {
      <mv-importar-medios [(visible)]="importarAbierto" (importado)="equipoGuardado.emit()" />
      <mv-catalogo-elementos [(visible)]="catalogoAbierto" (cambiado)="catalogoCambiado.emit()" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MediosDialogos {
  /** Assets were created or changed. */
  readonly equipoGuardado = output();
  readonly requerimientoGuardado = output();
  readonly gestionado = output();
  readonly catalogoCambiado = output();
  /** Something couldn't be saved: often a colleague was faster, and the lists are old. */
  readonly rechazado = output();

  private readonly auth = inject(AuthService);
  /**
   * The report dialog tells the two rights apart: `puedeAbrir` follows the right to create,
   * `puedeDescartar` the right to update.
   */
  protected readonly puedeCrear = computed(() => this.auth.hasPermission('medios.create'));
  protected readonly puedeEditar = computed(() => this.auth.hasPermission('medios.update'));

  protected readonly equipoFormAbierto = signal(false);
  protected readonly equipoEditando = signal<MedioTecnologico | null>(null);
  protected readonly hvAbierta = signal(false);
  /**
   * Only the id is kept, whereas the forms are given the whole record.
   */
  protected readonly hvMedioId = signal<string | null>(null);
  protected readonly reqFormAbierto = signal(false);
  protected readonly reqEditando = signal<RequerimientoMedio | null>(null);
  protected readonly preseleccionReq = signal<Preseleccion | null>(null);
  protected readonly reporteAbierto = signal(false);
  protected readonly reporteSel = signal<ReporteCampo | null>(null);
  protected readonly importarAbierto = signal(false);
  protected readonly catalogoAbierto = signal(false);

  protected readonly equipos = fetchedPart({
    load: () => Promise.all([import('./equipo/medio-form'), import('./equipo/medio-hv')]),
    when: () => this.equipoFormAbierto() || this.hvAbierta(),
    // Both flags go down if the code can't be fetched. A signal that is set to true while it is
    // already true notifies nobody, so without this the next click would change nothing.
    failed: () => {
      this.equipoFormAbierto.set(false);
      this.hvAbierta.set(false);
    },
    ahead: true,
  });
  protected readonly trabajos = fetchedPart({
    load: () => Promise.all([import('./requerimiento/requerimiento-form'), import('./reporte-gestion')]),
    when: () => this.reqFormAbierto() || this.reporteAbierto(),
    failed: () => {
      this.reqFormAbierto.set(false);
      this.reporteAbierto.set(false);
    },
  });
  protected readonly cargas = fetchedPart({
    load: () => Promise.all([import('./importar/importar-medios'), import('./catalogo-elementos')]),
    when: () => this.importarAbierto() || this.catalogoAbierto(),
    failed: () => {
      this.importarAbierto.set(false);
      this.catalogoAbierto.set(false);
    },
  });

  nuevoEquipo(): void {
    this.editarEquipo(null);
  }

  /**
   * Null stands for a new asset. Writing it also clears the record of the previous edit, which
   * would otherwise still be in the form's input.
   */
  editarEquipo(medio: MedioTecnologico | null): void {
    this.equipoEditando.set(medio);
    this.equipoFormAbierto.set(true);
  }

  abrirHv({ _id }: MedioTecnologico): void {
    this.hvMedioId.set(_id);
    this.hvAbierta.set(true);
  }

  /**
   * Without an argument the preselection becomes null, so the equipment chosen for an earlier
   * preventive doesn't turn up in an unrelated requirement.
   */
  nuevoRequerimiento(preseleccion: Preseleccion | null = null): void {
    this.reqEditando.set(null);
    this.preseleccionReq.set(preseleccion);
    this.reqFormAbierto.set(true);
  }

  /**
   * An existing requirement brings its own equipment, so a preselection left from before is
   * cleared.
   */
  abrirRequerimiento(requerimiento: RequerimientoMedio): void {
    this.reqEditando.set(requerimiento);
    this.preseleccionReq.set(null);
    this.reqFormAbierto.set(true);
  }

  /**
   * The site may be a bare id or an object with its name, and `idOf` brings both down to the id.
   * Asset "m1" at site "u1" gives `{ un_id: 'u1', medio_ids: ['m1'] }`. Without a site nothing
   * opens.
   */
  programarPreventivo({ _id, un_id }: MedioTecnologico): void {
    const sede = idOf(un_id);
    if (sede) this.nuevoRequerimiento({ un_id: sede, medio_ids: [_id] });
  }

  abrirReporte(reporte: ReporteCampo): void {
    this.reporteSel.set(reporte);
    this.reporteAbierto.set(true);
  }

  importar(): void {
    this.importarAbierto.set(true);
  }

  catalogo(): void {
    this.catalogoAbierto.set(true);
  }
}
