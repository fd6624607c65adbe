/** What left the company: mails, messages, one-time codes. Nobody receives it; tests and the terminal read it. */
export interface Sent {
  channel: 'email' | 'sms' | 'whatsapp' | 'push';
  to: string;
  text: string;
  subject?: string;
  /** Where the message leads, for who reads it here. */
  link?: string;
  /** A one-time code or temporary password, by itself. */
  code?: string;
  at: string;
}

export class Outbox {
  private messages: Sent[] = [];

  constructor(private readonly print: (message: Sent) => void = () => undefined) {}

  send(message: Omit<Sent, 'at'>): void {
    const sent = { ...message, at: new Date().toISOString() };
    this.messages.push(sent);
    this.print(sent);
  }

  all(): readonly Sent[] {
    return this.messages;
  }

  empty(): void {
    this.messages = [];
  }
}
