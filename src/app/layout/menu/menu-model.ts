import { EntryRow, MENU, MenuCounters } from './menu-table';

export interface MenuBadge {
  count: number;
  color: 'red' | 'yellow';
  pulse: boolean;
  tooltip: string;
}

export interface MenuEntry {
  label: string;
  /** Classes of the icon. */
  icon: string;
  routerLink?: string[];
  queryParams?: Readonly<Record<string, string>>;
  perm?: string;
  badge?: number | null;
  badgePulse?: boolean;
  badges?: MenuBadge[];
  /** An entry with children expands instead of leading somewhere. */
  items?: MenuEntry[];
}

export interface MenuSection {
  label: string;
  icon: string;
  items: MenuEntry[];
  rootBadge: number | null;
  rootBadgePulse: boolean;
  rootBadgeTooltip: string;
}

/** The counters that a section or an entry shows: those above 0. */
export function badgesOf(item: MenuSection | MenuEntry): MenuBadge[] {
  const [count, pulse, tooltip] =
    'rootBadge' in item ? [item.rootBadge, item.rootBadgePulse, item.rootBadgeTooltip] : [item.badge, item.badgePulse, ''];
  const single: MenuBadge = { count: count ?? 0, color: 'red', pulse: !!pulse, tooltip };
  const several = 'badges' in item ? (item.badges ?? []) : [];
  return [single, ...several].filter((badge) => badge.count > 0);
}

/** What the menu asks of the person in session. */
export interface MenuSession {
  hasPermission: (permission: string) => boolean;
  /** On the list of the systems staff. */
  canSistemas: boolean;
}

const iconClasses = (name: string): string => `pi pi-fw pi-${name}`;

function entryOf({ label, icon, path, queryParams, perm, badge, badges }: EntryRow, counters: MenuCounters): MenuEntry {
  const count = badge?.(counters) ?? 0;
  return {
    label,
    icon: iconClasses(icon),
    routerLink: [path],
    queryParams,
    perm,
    badge: count > 0 ? count : null,
    badgePulse: count > 0,
    badges: badges?.(counters).map((one) => ({ ...one, pulse: one.count > 0 })),
  };
}

/** The menu of a person: the entries they may open, with their counters. Sections without entries go. */
export function menuFor(session: MenuSession, counters: MenuCounters): MenuSection[] {
  const allowed = (entry: EntryRow): boolean =>
    (!entry.perm || session.hasPermission(entry.perm)) && (!entry.systemsOnly || session.canSistemas);

  return MENU.map(({ label, icon, items, rootBadge, rootBadgeTooltip = '' }) => {
    const count = rootBadge?.(counters) ?? 0;
    return {
      label,
      icon: iconClasses(icon),
      items: items.filter(allowed).map((entry) => entryOf(entry, counters)),
      rootBadge: count > 0 ? count : null,
      rootBadgePulse: count > 0,
      rootBadgeTooltip,
    };
  }).filter((section) => section.items.length > 0);
}
