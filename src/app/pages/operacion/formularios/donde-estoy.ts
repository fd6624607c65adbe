const LONGEST_MS = 6000;

/**
 * Where this device is, or nothing where it doesn't say so in time. The browser's own limit doesn't run while its
 * question to the person stands, so there is one here, too.
 */
export function dondeEstoy(): Promise<{ lat: number; lng: number } | null> {
  return new Promise((resolve) => {
    // Where the page isn't served securely there is none, whatever the types say.
    const geolocation = navigator.geolocation as Geolocation | undefined;
    const none = (): void => {
      resolve(null);
    };
    if (!geolocation) {
      none();
      return;
    }
    setTimeout(none, LONGEST_MS);
    geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude } }) => {
        resolve({ lat: latitude, lng: longitude });
      },
      none,
      { timeout: LONGEST_MS, maximumAge: 60_000 },
    );
  });
}
