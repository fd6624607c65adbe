/*
 * Holds the filters of the risk map, asks for its events and passes the result to the layers drawn
 * on the map. Signals read in the query start a new request when they change; the schools switch
 * and the layer switches work on the answer already there. The answer becomes a view through
 * `vistaDe`, and two effects carry view and visibility to the layers. Those layers exist only
 * after `montar` has received a map, so the effects and `irASede` do nothing before that.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { ApiService, Query } from '@core/api/api-service';
import { completedBy } from '@core/api/completed-by';
import { latest } from '@core/lists/latest';
import type { OpenMap } from '@core/maps/map-loader';
import { Messages } from '@core/messages/messages';
import { alphabetically } from '@core/names/alphabet';
import { groupedNumber, opcionesDe } from '@core/names/words';
import { DayField } from '@shared/fields/day-field';
import { Field } from '@shared/fields/field';
import { MapCanvas } from '@shared/maps/map-canvas';
import { FailedPanel } from '@shared/page/failed-panel';
import { PageHeader } from '@shared/page/page-header';
import { RowAction } from '@shared/page/row-action';
import { Placeholder } from '@shared/page/placeholder';
import { SectionCard } from '@shared/page/section-card';
import { CapitalizePipe } from '@shared/text/capitalize-pipe';
import { UnNombrePipe } from '@shared/text/un-nombre-pipe';
import { SelectField } from '@shared/fields/select-field';
import { MultiSelectField } from '@shared/fields/multi-select-field';
import { ToggleSwitch } from 'primeng/toggleswitch';
import { map } from 'rxjs';
import { CapasRiesgo } from './capas-riesgo';
import { AZUL, FuenteRiesgo, FUENTES, MapaRiesgo, SedeRiesgo, TerritorioRiesgo, tipoLabel, vistaDe } from './riesgo';

/**
 * 365 days of 86,400,000 ms each, so a leap day is not allowed for.
 */
const YEAR_MS = 365 * 86_400_000;

interface Territorios {
  departamentos: TerritorioRiesgo[];
  tipos_un: string[];
}

/** Where incidents, shift reports and SOS alerts happened, over the company's sites. */
@Component({
  selector: 'mv-mapa-riesgo',
  imports: [
    ...[CapitalizePipe, DayField, FailedPanel, Field, FormsModule, MapCanvas, MultiSelectField, PageHeader, Placeholder],
    ...[RowAction, SectionCard, SelectField, ToggleSwitch, UnNombrePipe],
  ],
  templateUrl: './mapa-riesgo-page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapaRiesgoPage {
  private readonly api = inject(ApiService);
  private readonly messages = inject(Messages);

  /**
   * Both ends are fixed when the page is created; the period doesn't move on while the page stays
   * open.
   */
  protected readonly desde = signal<string | null>(new Date(Date.now() - YEAR_MS).toISOString());
  protected readonly hasta = signal<string | null>(new Date().toISOString());
  protected readonly fuentes = signal<FuenteRiesgo[]>(['incidencias', 'novedades', 'sos']);
  protected readonly departamento = signal<string | null>(null);
  protected readonly municipio = signal<string | null>(null);
  protected readonly tipoUn = signal<string | null>(null);
  protected readonly verDeshabilitadas = signal(false);

  /* What is shown of an answer: none of these asks again. */
  protected readonly soloEducativas = signal(false);
  protected readonly verSedes = signal(true);
  protected readonly verEventos = signal(true);
  protected readonly verCalor = signal(false);

  /**
   * `completedBy` is given the shape to fall back on, because a department can arrive without its
   * towns and the options below call `municipios.filter` directly.
   */
  protected readonly territorios = latest({
    load: () =>
      this.api
        .getRaw('/mapa-riesgo/territorios')
        .pipe(map(completedBy<Territorios>({ departamentos: [{ municipios: [] }], tipos_un: [] }))),
  });
  /**
   * Every signal read in `of` is part of the question. A switch that only changes the display must
   * stay out of it, or it would ask the server again.
   */
  protected readonly datos = latest<Partial<MapaRiesgo>, Query>({
    of: () => ({
      desde: this.desde(),
      hasta: this.hasta(),
      fuentes: this.fuentes().join(','),
      departamento: this.departamento(),
      municipio: this.municipio(),
      tipo_un: this.tipoUn(),
      incluir_deshabilitadas: this.verDeshabilitadas() ? '1' : null,
    }),
    load: (query) => this.api.getRaw('/mapa-riesgo/eventos', query),
    keep: true,
    onError: () => {
      this.messages.error('No fue posible cargar el mapa');
    },
  });
  /** Nothing where the filter in force has no answer: an empty map would look like a quiet year. */
  protected readonly vista = computed(() => {
    // `null` means that there is no answer, whereas an answer without events gives a view with
    // empty lists. Keep the two apart.
    const datos = this.datos.value();
    return datos ? vistaDe(datos, this.soloEducativas()) : null;
  });

  /**
   * Inside the initializer the bare name is the imported record; the member turns it into a list
   * that carries each key as `clave`.
   */
  protected readonly FUENTES = Object.entries(FUENTES).map(([clave, fuente]) => ({ clave: clave as FuenteRiesgo, ...fuente }));
  protected readonly leyenda = [...this.FUENTES, { clave: 'sedes', label: 'Sedes', color: AZUL }];
  protected readonly fuenteOpts = opcionesDe(FUENTES);
  /**
   * `flatMap` with an empty array drops the entries whose department is null or absent.
   */
  protected readonly departamentoOpts = computed(() =>
    (this.territorios.value()?.departamentos ?? []).flatMap(({ departamento }) => departamento ?? []),
  );
  /**
   * With no department chosen the towns of all entries are offered, including those without a
   * department. In the spec's data, "Valle del Cauca" leaves Cali and Yumbo, while Mitú can be
   * found only with no department chosen. The set removes towns that appear under several entries.
   */
  protected readonly municipioOpts = computed(() => {
    const chosen = this.departamento();
    const territorios = (this.territorios.value()?.departamentos ?? []).filter(({ departamento }) => !chosen || departamento === chosen);
    return [...new Set(territorios.flatMap(({ municipios }) => municipios.filter(Boolean)))].sort(alphabetically);
  });
  /**
   * The label is for reading, "Zona franca"; the value stays "zona_franca", as the query sends it.
   */
  protected readonly tipoOpts = computed(() =>
    (this.territorios.value()?.tipos_un ?? []).map((value) => ({ label: tipoLabel(value), value })),
  );
  protected readonly numero = groupedNumber;
  /** On a phone the layers would hide half of the map: there they open when they are asked for. */
  protected readonly hayEspacio = window.innerWidth >= 640;

  protected readonly capas = signal<CapasRiesgo | null>(null);
  /**
   * Gathered in one computed so that a single effect follows all four switches.
   */
  private readonly visibles = computed(() => ({
    sedes: this.verSedes(),
    eventos: this.verEventos(),
    calor: this.verCalor(),
    soloEducativas: this.soloEducativas(),
  }));

  /**
   * Kept as two effects so that showing or hiding a layer doesn't paint the data again. The
   * schools switch reaches both, since the view depends on it as well.
   */
  constructor() {
    effect(() => this.capas()?.mostrar(this.visibles()));
    effect(() => this.capas()?.pintar(this.vista()));
  }

  /** Each new style comes without the page's drawings; the map behind it stays the same. */
  protected montar(open: OpenMap): void {
    // The same map can come here repeatedly, once for each style. Layers are created only for a
    // map not seen before, and `montar` below runs every time.
    if (this.mapa !== open) {
      this.mapa = open;
      const capas = new CapasRiesgo(open);
      // The effects run later than this call, so the new layers get their visibility here, before
      // they are mounted. `untracked` keeps the caller from depending on the switches.
      capas.mostrar(untracked(this.visibles));
      this.capas.set(capas);
    }
    this.capas()?.montar();
  }
  /**
   * A plain field, since it only serves to recognise the map and nothing displayed depends on it.
   */
  private mapa: OpenMap | null = null;

  /**
   * The town is cleared along with the change, because one from the former department would leave
   * a pair of filters that matches nothing.
   */
  protected elegirDepartamento(departamento: string | null): void {
    this.municipio.set(null);
    this.departamento.set(departamento);
  }

  protected irASede(sede: SedeRiesgo): void {
    this.capas()?.irASede(sede);
  }
}
