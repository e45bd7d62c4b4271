import { classes } from './classes.ts';
import styles from './Icon.module.css';
import { ICONS, type IconName } from './icons.ts';

export interface IconProps {
  name: IconName;
  size?: number;
  /** What the drawing says by itself; without it the icon is hidden from assistive technology. */
  title?: string;
}

/** A line drawing in the colour of the text around it. */
export function Icon({ name, size = 16, title }: IconProps) {
  const Drawing = ICONS[name];
  return (
    <Drawing
      className={classes('ic', styles.icon)}
      size={size}
      role={title ? 'img' : undefined}
      aria-label={title}
      aria-hidden={title ? undefined : true}
    >
      {title && <title>{title}</title>}
    </Drawing>
  );
}
