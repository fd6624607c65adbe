/** Document numbers of the demo company's systems staff: its console and its backend go by the same ones. */
export const SYSTEMS_STAFF: readonly string[] = ['1144038217'];
