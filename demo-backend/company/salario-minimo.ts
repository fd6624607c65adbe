/** The legal monthly minimum of 2026, and what goes with it for the way to work. */
export const SMMLV = 1_750_905;
export const AUXILIO_TRANSPORTE = 249_095;
