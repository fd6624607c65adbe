/**
 * Holds sample chats, each a list of lines in the order they were said, which `seedConversaciones`
 * turns into messages. It deals them out by position, starting over after the last, so moving a
 * story changes which contact gets it: the fourth, written to neighbours, falls to the sample
 * group at index 3. The first three conversations show only one, two and three lines of theirs.
 * Every story opens with the contact, so even a shortened one has an incoming message to date the
 * last entry by. Lines with a file or a voice note are written out as objects.
 */
export interface Dicho {
  de: 'contacto' | 'ia' | 'equipo' | 'nota';
  texto?: string;
  tipo?: 'imagen' | 'voz' | 'video' | 'documento';
  transcripcion?: string;
}

/**
 * For plain text only. Where the contact speaks last in a story, the conversation gets unread
 * messages.
 */
const contacto = (texto: string): Dicho => ({ de: 'contacto', texto });
/**
 * Becomes an outgoing message with a delivery status and no author name.
 */
const ia = (texto: string): Dicho => ({ de: 'ia', texto });
/**
 * A single line of this kind puts the whole conversation in human hands: the mode changes and an
 * agent is assigned, whose name the message carries.
 */
const equipo = (texto: string): Dicho => ({ de: 'equipo', texto });

/** What people write to a security company about. */
export const HISTORIAS: readonly (readonly Dicho[])[] = [
  [
    contacto('Buenos días, ¿cuánto vale la vigilancia 24 horas para un edificio de 40 apartamentos?'),
    ia(
      '¡Hola! Con gusto. Un puesto de *24 horas, todos los días* se presta con cuatro guardas que se relevan. ¿En qué ciudad está el edificio?',
    ),
    contacto('En Cali, barrio La Flora'),
    ia('Gracias. Un asesor puede visitar el edificio y darte el valor exacto. ¿Te queda bien esta semana?'),
    contacto('Sí, quiero hablar con una persona por favor'),
    equipo('Hola, le habla Marovia. ¿Le sirve el jueves a las 10 a. m.?'),
    contacto('Perfecto, allá lo espero. El portón es el verde'),
  ],
  [
    contacto('Hola, vi que están buscando guardas. ¿Cómo mando la hoja de vida?'),
    ia('¡Hola! Puedes enviarla por aquí en PDF. Necesitas el curso de vigilancia vigente y la libreta militar.'),
    { de: 'contacto', tipo: 'documento', texto: 'Aquí está' },
    ia('Recibida. Talento humano la revisa y te avisa por este mismo chat.'),
  ],
  [
    contacto('El guarda de la portería no ha llegado y son las 6:20'),
    ia('Siento el inconveniente. Te paso con la central de operaciones.'),
    { de: 'nota', texto: 'El relevo avisó que va en camino; llega 6:40.' },
    equipo('Buenos días. El relevo llega a las 6:40; mientras tanto el supervisor de zona cubre el puesto.'),
    contacto('Listo, gracias por avisar'),
  ],
  [
    contacto('Vecinos, ¿alguien sabe por qué está apagada la cámara del parqueadero?'),
    { de: 'contacto', tipo: 'imagen', texto: 'Desde anoche está así' },
    equipo('Buenas tardes, ya quedó reportada. El técnico va mañana a primera hora.'),
    contacto('Gracias 🙏'),
  ],
  [
    contacto('Necesito la certificación laboral de mi papá, trabajó con ustedes hasta marzo'),
    ia('Claro. El certificado lo pide la persona misma en el portal de empleados, o por escrito a talento humano.'),
    contacto('Él no maneja internet'),
    ia('Entonces basta con una carta firmada por él y copia de su cédula. Puedes enviarlas por aquí.'),
  ],
  [
    { de: 'contacto', tipo: 'voz', transcripcion: 'Buenas, para preguntar si también hacen monitoreo de alarmas para un local.' },
    ia('¡Sí! Monitoreamos alarmas las 24 horas, con patrulla de apoyo en Cali, Popayán y Bogotá.'),
    contacto('¿Y cuánto se demora la instalación?'),
    ia('Entre dos y tres días hábiles después de la visita técnica.'),
  ],
  [
    contacto('¿A qué hora abren la oficina?'),
    ia('De lunes a viernes de 8:00 a. m. a 6:00 p. m., con pausa de 12:00 a 1:00.'),
    contacto('Gracias'),
  ],
  [
    contacto('Me llegó la factura de diciembre por un valor distinto'),
    ia('Te comunico con facturación para que lo revisen contigo.'),
    equipo('Buenas, ya la revisé: incluye los dos turnos adicionales del 8 de diciembre. Le envío el soporte.'),
    { de: 'equipo', tipo: 'documento', texto: 'Soporte de turnos adicionales' },
    contacto('Ah ya, tiene razón. Muchas gracias'),
  ],
];
