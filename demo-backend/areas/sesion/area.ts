import type { Area } from '../../core/area';

export const area: Area = ({ api }) => {
  api.get('/versiones/check', 'anyone', () => ({ latest: { version: '0.1.0', notas_html: null } }));
};
