/*
 * Reads and saves the settings of the wellbeing programme, which the cases use for their deadlines
 * and follow-ups. Each value is checked and brought into one form before anything is stored, so a
 * refused one leaves the old settings whole. A save replaces the full record and then announces
 * the change.
 */
import type { ConfigBienestar } from '@pages/bienestar/config-bienestar';
import { CONFIG_BIENESTAR } from '../../company/bienestar';
import type { Demo } from '../../core/area';
import { textOf } from '../../core/records';
import { refuse } from '../../core/refusal';

/**
 * Text such as "24" is accepted and becomes a number. An empty field becomes 0 and is refused like
 * a fraction.
 */
const hoursOf = (value: unknown, name: string): number => {
  const hours = Number(value);
  if (!Number.isInteger(hours) || hours < 1 || hours > 720) throw refuse(422, `${name}: escriba de 1 a 720 horas.`);
  return hours;
};

/** "7,30" becomes "7, 30". */
function daysOf(text: string): string {
  // Returning an empty list from flatMap drops a blank part: "7,15 ," leaves 7 and 15.
  const days = text.split(',').flatMap((part) => part.trim() || []);
  if (days.length > 6) throw refuse(422, 'Los seguimientos automáticos son máximo 6.');
  // Days from 1 to 999, without leading zeros.
  if (days.some((day) => !/^[1-9]\d{0,2}$/.test(day)))
    throw refuse(422, 'Los seguimientos son días separados por coma, por ejemplo 7, 30.');
  return days.join(', ');
}

function linesOf(text: string): string {
  const lines = text.split('\n').flatMap((line) => line.trim() || []);
  // Exactly one ">" with a name before it and at least one digit after it.
  if (lines.some((line) => !/^[^>]+>[^>]*\d[^>]*$/.test(line))) throw refuse(422, 'Cada línea de ayuda se escribe así: Nombre>número.');
  return lines.join('\n');
}

export function configRoutes({ api, company, events }: Demo): void {
  const { configBienestar } = company;
  const read = (): ConfigBienestar => {
    const { activo, hablar, animo, plazo_hablar, plazo_evento, seguimientos, lineas } = configBienestar.need(CONFIG_BIENESTAR);
    return { activo, hablar, animo, plazo_hablar, plazo_evento, seguimientos, lineas };
  };
  api.get('/bienestar/config', 'bienestar.read', () => ({ config: read() }));
  api.put('/bienestar/config', 'bienestar.config', ({ body }) => {
    // A switch that isn't sent as true is stored as off, so the caller has to send all settings,
    // not only the changed ones.
    configBienestar.put({
      _id: CONFIG_BIENESTAR,
      activo: body['activo'] === true,
      hablar: body['hablar'] === true,
      animo: body['animo'] === true,
      plazo_hablar: hoursOf(body['plazo_hablar'], 'Meta para contactar a quien pide hablar'),
      plazo_evento: hoursOf(body['plazo_evento'], 'Meta del primer contacto en seguimientos'),
      seguimientos: daysOf(textOf(body['seguimientos'])),
      lineas: linesOf(textOf(body['lineas'])),
    });
    events.emit('bienestar:changed');
    return { config: read() };
  });
}
