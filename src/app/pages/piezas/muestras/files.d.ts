declare module '*.webm' {
  /** Address of the file. */
  const address: string;
  export default address;
}
