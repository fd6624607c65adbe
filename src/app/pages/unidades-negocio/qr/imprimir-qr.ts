import type { CodigoQr } from './codigo-qr';
import { qrDrawing } from './imagen-qr';

const LOOK = `
  @page { margin: 14mm }
  body { max-width: 500px; margin: 0 auto; font-family: system-ui, sans-serif; text-align: center; color: #1e293b }
  .marca, .pie { font-size: 11px; letter-spacing: 0.2em; text-transform: uppercase; color: #64748b }
  h1 { margin: 10px 0 4px; font-size: 20px; font-weight: 800 }
  .datos { color: #64748b }
  .codigo { display: inline-block; margin: 18px 0; padding: 16px; border: 1px solid #e2e8f0; border-radius: 16px; background: #fff }
  svg { display: block; width: 360px; height: 360px }
`;

/** Opens the code's sheet in a window of its own and prints it. False when the browser lets no window open. */
export function imprimirQr(codigo: CodigoQr, modules: readonly boolean[][]): boolean {
  const sheet = window.open('', '_blank', 'width=600,height=820');
  if (!sheet) return false;
  const { document } = sheet;
  const part = (name: string, className: string, ...content: (string | Node)[]): HTMLElement => {
    const element = document.createElement(name);
    element.className = className;
    element.append(...content);
    return element;
  };
  const tipo = codigo.tipo.toUpperCase();
  const titulo = codigo.nombre_ronda || tipo;
  const key = codigo.key_id ? ` · key #${codigo.key_id}` : '';

  document.title = `QR — ${titulo}`;
  document.head.append(part('style', '', LOOK));
  document.body.append(
    part('div', 'marca', 'Marovia'),
    part('h1', '', titulo),
    part('div', 'datos', `${tipo} · v${codigo.version}${key}`),
    part('div', 'codigo', qrDrawing(modules, document)),
    part('div', 'pie', `v${codigo.version}${key}`),
  );
  // Once it is drawn. A script written into the window would be stopped by the console's own rules.
  sheet.requestAnimationFrame(() => {
    sheet.print();
  });
  return true;
}

/** qr_acceso_norte_2_a1b2c3.png */
export const nombreArchivoQr = ({ _id, nombre_ronda, tipo }: CodigoQr): string =>
  `qr_${(nombre_ronda || tipo).replace(/[^a-zA-Z0-9]/g, '_').toLowerCase()}_${_id.slice(-6)}.png`;
