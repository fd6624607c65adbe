import type { Area } from '../../core/area';

export const area: Area = ({ api, company }) => {
  api.get('/ausencias/solicitudes-count', 'ausencias.read', () => ({
    count: company.ausencias.filter(({ estado }) => estado === 'pendiente').length,
  }));
};
