/** What the backend pushes. */
export interface PushedMessage {
  notification?: { title?: string; body?: string };
  data?: Record<string, string>;
}

/** The same message without a `notification` part: its texts lie in the data. */
export function plainMessage({ notification, ...message }: PushedMessage): PushedMessage {
  const { title, body } = notification ?? {};
  return { ...message, data: { ...message.data, ...(title && { title }), ...(body && { body }) } };
}

export type Notice = NotificationOptions & { title: string; renotify: boolean };

/** At most one notification of a kind is to be seen; a newer one takes its place and alerts again. */
export function notificationOf({ notification, data }: PushedMessage): Notice {
  return {
    title: notification?.title || data?.['title'] || 'Marovia',
    body: notification?.body || data?.['body'] || '',
    icon: '/favicon.png',
    badge: '/favicon.png',
    data,
    tag: data?.['tipo'] || 'mv-push',
    renotify: true,
  };
}

/** Where a click leads: a place in this console, whatever the message says. */
export function targetOf(data: unknown, origin: string): string {
  const link = (data as PushedMessage['data'] | null)?.['link'] || '/';
  const target = URL.canParse(link, origin) ? new URL(link, origin) : null;
  return target?.origin === origin ? target.href : '/';
}
