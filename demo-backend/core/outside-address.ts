import { BlockList, isIP } from 'node:net';

/** Everything that isn't the public internet: this machine, its network, and what clouds tell their machines. */
const OURS = new BlockList();
for (const range of [
  ...['0.0.0.0/8', '10.0.0.0/8', '100.64.0.0/10', '127.0.0.0/8', '169.254.0.0/16', '172.16.0.0/12', '192.0.0.0/24', '192.168.0.0/16'],
  ...['192.0.2.0/24', '198.18.0.0/15', '198.51.100.0/24', '203.0.113.0/24', '224.0.0.0/3'],
]) {
  const [net = '', bits] = range.split('/');
  OURS.addSubnet(net, Number(bits), 'ipv4');
}
/** Of the newer addresses only these are given out to the public. */
const PUBLIC_V6 = new BlockList();
PUBLIC_V6.addSubnet('2000::', 3, 'ipv6');
/** They carry an older address, which may be one of ours. */
const CARRIERS = new BlockList();
CARRIERS.addSubnet('2001::', 32, 'ipv6');
CARRIERS.addSubnet('2002::', 16, 'ipv6');

/**
 * Whether an address that somebody typed may be asked by the backend. Names can lead anywhere: whoever asks looks at
 * the number behind the name too, at that moment, and follows no redirection without looking again.
 */
export function isOutside(address: string): boolean {
  if (!URL.canParse(address)) return false;
  // Parsed as it will be asked: 2130706433, 0x7f.1 and 127.1 are all 127.0.0.1.
  const { protocol, username, password, hostname } = new URL(address);
  if (!['http:', 'https:'].includes(protocol) || username || password) return false;
  const host = hostname.replace(/^\[|\]$|\.$/g, '').toLowerCase();
  if (isIP(host) === 4) return !OURS.check(host);
  if (isIP(host) === 6) return PUBLIC_V6.check(host, 'ipv6') && !CARRIERS.check(host, 'ipv6');
  return host.includes('.') && !/\.(localhost|local|internal|intranet|lan|home|corp|test)$/.test(host);
}
