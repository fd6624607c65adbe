import type { Area } from '../../core/area';

const DAY = 86_400_000;

export const area: Area = ({ api, company }) => {
  /** Weapons whose day comes in so many days, both included. */
  const due = (field: 'permiso_vence' | 'proximo_mantenimiento', from: number, to: number): number =>
    company.armas.filter((arma) => {
      const days = Math.floor((Date.parse(arma[field]) - Date.now()) / DAY) + 1;
      return days >= from && days <= to;
    }).length;

  api.get('/armas/kpis', 'armamento.read', () => ({
    vencidas: due('permiso_vence', -Infinity, -1),
    por_vencer_60d: due('permiso_vence', 0, 60),
  }));
  api.get('/arma-mantenimientos/kpis', 'armamento.read', () => ({
    rojo: due('proximo_mantenimiento', -Infinity, 7),
    amarillo: due('proximo_mantenimiento', 8, 15),
  }));
};
