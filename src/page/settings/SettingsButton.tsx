import { Button, IconButton } from '../kit/Button.tsx';
import { translate } from '../kit/texts/translate.ts';
import { openSettings } from './openSettings.ts';

/** Opens the settings where they were left. */
export function SettingsButton({ label = true }: { label?: boolean }) {
  const title = translate('set.title');
  if (!label) return <IconButton icon="gear" title={title} onClick={() => openSettings()} />;
  return (
    <Button look="quiet" icon="gear" onClick={() => openSettings()}>
      {title}
    </Button>
  );
}
