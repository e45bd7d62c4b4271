import type { ReactElement } from 'react';
import styles from './Icon.module.css';
import { ICON_PATHS, type IconName } from './iconPaths.ts';

export interface IconProps {
  name: IconName;
  size?: number;
  /** What the drawing says by itself; without it the icon is hidden from assistive technology. */
  title?: string;
}

/** A line drawing in the colour of the text around it. */
export function Icon({ name, size = 16, title }: IconProps) {
  return (
    <svg
      className={`ic ${styles.icon}`}
      width={size}
      height={size}
      viewBox="0 0 24 24"
      role={title ? 'img' : undefined}
      aria-label={title}
      aria-hidden={title ? undefined : true}
    >
      {title && <title>{title}</title>}
      {(ICON_PATHS[name] ?? '').split('|').map(part)}
    </svg>
  );
}

function part(notation: string): ReactElement | null {
  const [a, b, c, d, e] = notation.slice(1).split(',').map(Number);
  switch (notation[0]) {
    case undefined:
      return null;
    case 'c':
      return <circle key={notation} cx={a} cy={b} r={c} />;
    case 'e':
      return <ellipse key={notation} cx={a} cy={b} rx={c} ry={d} />;
    case 'r':
      return <rect key={notation} x={a} y={b} width={c} height={d} rx={e} />;
    default:
      return <path key={notation} d={notation} />;
  }
}
