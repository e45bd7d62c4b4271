import { useEffect, useState } from 'react';
import { Button } from '../../kit/Button.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { SettingsCard } from '../SettingsCard.tsx';
import { ApiKeyEditor } from './ApiKeyEditor.tsx';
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
  const isKeyOk = status?.own.provider !== 'openai' && status?.key === 'ok';
  return (
    <>
      <OwnAi onKeyWanted={() => setEntering(true)} />
      {status && (
        <SettingsCard
          title={translate('set.ai.key')}
          lead={translate(isKeyOk ? 'set.ai.keyOk' : 'set.ai.keyNo')}
        >
          {isEntering ? (
            <ApiKeyEditor secretsFile={status.secretsFile} onSaved={() => setEntering(false)} />
          ) : (
            <div>
              <Button onClick={() => setEntering(true)}>
                {translate(isKeyOk ? 'set.ai.keyChange' : 'set.ai.keyEnter')}
              </Button>
            </div>
          )}
        </SettingsCard>
      )}
      <McpSettings />
    </>
  );
}
