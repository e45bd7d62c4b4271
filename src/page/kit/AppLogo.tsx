import { LOGO_ON_DARK, LOGO_ON_LIGHT } from './logo.ts';

export interface AppLogoProps {
  height?: number;
  /** The ground the logo stands on. */
  tone?: 'dark' | 'light';
}

export function AppLogo({ height = 40, tone = 'dark' }: AppLogoProps) {
  const svg = (tone === 'dark' ? LOGO_ON_DARK : LOGO_ON_LIGHT).replace('<svg ', `<svg height="${height}" `);
  return (
    <span className="app-logo" style={{ display: 'inline-flex' }} dangerouslySetInnerHTML={{ __html: svg }} />
  );
}
