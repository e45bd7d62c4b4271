import { Button, IconButton } from './Button.tsx';
import { classes } from './classes.ts';
import { translate } from './texts/translate.ts';
import styles from './ZoomButtons.module.css';

export interface ZoomButtonsProps {
  className?: string | undefined;
  onOut: () => void;
  onIn: () => void;
  onFit: () => void;
}

export function ZoomButtons({ className, onOut, onIn, onFit }: ZoomButtonsProps) {
  return (
    <div className={classes(styles.buttons, className)}>
      <IconButton icon="minus" title={translate('cad.zoom.outTitle')} onClick={onOut} />
      <IconButton icon="plus" title={translate('cad.zoom.inTitle')} onClick={onIn} />
      <Button look="quiet" icon="fit" title={translate('cad.zoom.fitTitle')} onClick={onFit}>
        {translate('cad.zoom.fit')}
      </Button>
    </div>
  );
}
