import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { Question, Questions } from '@core/messages/questions';
import { SocketService } from '@core/live/socket-service';
import { AgenteBotChatPage } from '@pages/agente-bot/chat/agente-bot-chat-page';
import { FakeSocket } from './fake-socket';
import { OpenPage } from './open-page';

export const CHATS = '/agente-bot/conversaciones';

/** A conversation, as its row and its thread bring it. */
export const chat = (id: string, nombre: string, mas: object = {}) => ({
  id,
  contacto: { id: `c-${id}`, nombre, telefono: { celularCompleto: '573100000001' } },
  modo: 'humano',
  status: 'abierta',
  noLeidos: 0,
  ultimoMensajeEn: '2026-01-01T10:00:00Z',
  ultimoMensaje: { texto: `De ${nombre}`, contentType: 'texto' },
  ...mas,
});
export const hilo = (conversation: object, ...messages: object[]) => ({ conversation, messages });

class Sala extends FakeSocket {
  readonly emit = vi.fn();
}

export interface ChatSetting {
  /** Of the address. */
  query?: Record<string, string>;
  /** What happens while a question stands there, and the answer to it; left out, yes. */
  ask?: (question: Question) => boolean | Promise<boolean>;
}

/** The assistant's chat, with a live connection and a screen that shows the end of the thread. */
export class OpenChat extends OpenPage<AgenteBotChatPage> {
  readonly socket: Sala;
  private readonly miradas: Set<() => void>;
  private readonly pantalla: { muestraElFinal: boolean };

  constructor({ query = {}, ask = () => true }: ChatSetting = {}) {
    const [socket, pantalla, miradas] = [new Sala(), { muestraElFinal: true }, new Set<() => void>()];
    class Mirada implements Partial<IntersectionObserver> {
      private readonly di: () => void;
      constructor(tell: IntersectionObserverCallback) {
        this.di = () => {
          tell([{ isIntersecting: pantalla.muestraElFinal } as IntersectionObserverEntry], this as never);
        };
      }
      observe(): void {
        miradas.add(this.di);
        this.di();
      }
      disconnect(): void {
        miradas.delete(this.di);
      }
    }
    Object.assign(globalThis, { IntersectionObserver: Mirada });
    super(AgenteBotChatPage, {
      providers: [
        { provide: SocketService, useValue: socket },
        { provide: ActivatedRoute, useValue: { snapshot: { queryParamMap: convertToParamMap(query) } } },
        { provide: Questions, useValue: { ask: (question: Question) => Promise.resolve(ask(question)) } },
      ],
    });
    [this.socket, this.pantalla, this.miradas] = [socket, pantalla, miradas];
  }

  /** Whether the end of the thread is on the screen, as the browser tells it. */
  async mira(si: boolean): Promise<void> {
    this.pantalla.muestraElFinal = si;
    for (const di of this.miradas) di();
    await this.settle();
  }

  async list(...items: object[]): Promise<unknown> {
    const asked = this.answer('GET', CHATS, { items, total: items.length });
    await this.settle();
    return asked;
  }

  rows(): string[] {
    return this.texts('.fila');
  }

  /** Presses the row of somebody. */
  async pick(nombre: string): Promise<void> {
    [...document.querySelectorAll<HTMLElement>('.fila')].find(({ textContent }) => textContent.includes(nombre))?.click();
    await this.settle();
  }

  /** A contact writes. */
  escribe(conversationId: string, texto: string): void {
    const message = { texto, contentType: 'texto', at: new Date().toISOString() };
    this.socket.tell('agente_bot:message.inbound', { conversationId, message });
  }

  get caja(): HTMLTextAreaElement {
    return document.querySelector('textarea')!;
  }
}
