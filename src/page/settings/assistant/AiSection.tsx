import { useEffect, useState } from 'react';
import type { AssistantStatus } from '../../../assistant/messages.ts';
import { Button } from '../../kit/Button.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { SettingsCard } from '../SettingsCard.tsx';
import { ApiKeyEditor } from './ApiKeyEditor.tsx';
import { setAiSource } from './aiSwitches.ts';
import { askStatus, useAssistantService } from './assistantService.ts';
import { McpSettings } from './McpSettings.tsx';
import { OwnAi } from './OwnAi.tsx';

/** Which AI answers in the panel, the user's keys, and the way in for other programs. */
export function AiSection() {
  const { status } = useAssistantService();
  const [isEntering, setEntering] = useState(false);
  useEffect(() => {
    askStatus();
  }, []);
  const endEntering = () => {
    setEntering(false);
    // Whoever had no key that works wants his questions answered with this one.
    if (status?.own.provider === 'anthropic' && status.key !== 'ok') setAiSource('own');
  };
  return (
    <>
      <OwnAi onKeyWanted={() => setEntering(true)} />
      {status && (
        <SettingsCard title={translate('set.ai.key')} lead={aboutKey(status)}>
          {isEntering ? (
            <ApiKeyEditor secretsFile={status.secretsFile} onSaved={endEntering} />
          ) : (
            <div>
              <Button onClick={() => setEntering(true)}>
                {translate(status.hasKey ? 'set.ai.keyChange' : 'set.ai.keyEnter')}
              </Button>
            </div>
          )}
        </SettingsCard>
      )}
      <McpSettings />
    </>
  );
}

function aboutKey({ hasKey, key, own }: AssistantStatus): string {
  if (!hasKey) return translate('set.ai.keyNo');
  // The state is that of the service that answers.
  if (own.provider === 'openai' || key === 'offline') return translate('set.ai.keyKept');
  return translate(key === 'ok' ? 'set.ai.keyOk' : 'set.ai.keyBad');
}
