/** Of the page, as the settings show it. */
export const APP_VERSION = '0.1.6';
