import { randomInt } from 'node:crypto';
import type { EmpresaDomus, PersonaDomus } from '../../company/domus';
import type { Demo } from '../../core/area';
import { textOf } from '../../core/records';

export interface Accesos {
  /** Issues a temporary password and tells it the person. Whether a mail left. */
  nuevaClave: (persona: PersonaDomus, empresa: EmpresaDomus) => boolean;
  /** Explains where and how to sign in. Whether it left. */
  bienvenida: (persona: PersonaDomus, empresa: EmpresaDomus) => boolean;
}

/** Passwords of the Domus app: they are told to the person alone, by mail or else to the telephone. */
export function accesosDomus({ company, control, outbox }: Pick<Demo, 'company' | 'control' | 'outbox'>): Accesos {
  /** Addresses that take no mail; "*" for all. */
  let fallan: readonly string[] = [];
  // Mails fail: { "fallan": ["ana@example.com"] }, or ["*"] for all; none without it.
  control.action('domus-correo', (data) => {
    fallan = Array.isArray(data['fallan']) ? data['fallan'].map(textOf) : [];
  });

  const clave = (): string => `Domus-${randomInt(100_000, 1_000_000)}`;
  const mail = ({ email, cedula }: PersonaDomus, subject: string, text: string, code?: string): boolean => {
    if (!email || fallan.includes('*') || fallan.includes(email)) return false;
    outbox.send({ channel: 'email', to: email, subject, text: `${text} Usuario: ${cedula}.`, ...(code ? { code } : {}) });
    return true;
  };
  const issue = (persona: PersonaDomus): string => {
    company.personasDomus.update(persona._id, { clave_propia: false });
    return clave();
  };

  return {
    nuevaClave: (persona, { nombre }) => {
      const code = issue(persona);
      const text = `Ya puede entrar a Domus de ${nombre}. La clave es temporal: la aplicación le pedirá una nueva.`;
      const sent = mail(persona, 'Su acceso a Domus', text, code);
      if (!sent && persona.telefono) outbox.send({ channel: 'sms', to: persona.telefono, text, code });
      return sent;
    },
    bienvenida: (persona, { nombre }) => {
      const text = `Bienvenido a Domus de ${nombre}.`;
      return persona.clave_propia ? mail(persona, 'Bienvenido a Domus', text) : mail(persona, 'Bienvenido a Domus', text, issue(persona));
    },
  };
}
