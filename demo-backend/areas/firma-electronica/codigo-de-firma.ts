import { randomInt } from 'node:crypto';
import type { Company } from '../../company/company';
import { CONFIG_FIRMA, FirmaGuardada } from '../../company/firmas';

type Medio = keyof FirmaGuardada['codigos'];

/** Six digits that stand for the worker's hand, in place of the ones before that came the same way. */
export function nuevoCodigo({ firmas, configFirma }: Company, { _id, codigos }: FirmaGuardada, medio: Medio): string {
  const digitos = String(randomInt(1_000_000)).padStart(6, '0');
  const hasta = new Date(Date.now() + configFirma.need(CONFIG_FIRMA).minutos * 60_000).toISOString();
  firmas.update(_id, { codigos: { ...codigos, [medio]: { digitos, hasta } } });
  return digitos;
}

/** How a code came to the worker, if it is good. */
export function medioDelCodigo({ codigos }: FirmaGuardada, typed: string): Medio | undefined {
  const isGood = (medio: Medio): boolean => {
    const codigo = codigos[medio];
    return codigo?.digitos === typed && Date.parse(codigo.hasta) > Date.now();
  };
  return (['correo', 'presencial'] as const).find(isGood);
}
