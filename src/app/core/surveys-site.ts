import { settings } from '@settings';

/** Where clients answer their surveys: a site of its own. Without a setting, an address that belongs to nobody. */
export const surveysSite = (): string => settings.publicEncuestasBase || 'https://encuestas.example.com';
