import { type FormEvent, useEffect, useState } from 'react';
import type { OwnAiSettings } from '../../../assistant/messages.ts';
import { useAccount } from '../../cloud/accountRecord.ts';
import { Button } from '../../kit/Button.tsx';
import { FieldStack } from '../../kit/fields/Field.tsx';
import { PasswordField } from '../../kit/fields/PasswordField.tsx';
import { Choices } from '../../kit/fields/Switches.tsx';
import { TextField } from '../../kit/fields/TextField.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { localPost } from '../../store/storeRequest.ts';
import styles from '../Settings.module.css';
import { SettingsCard } from '../SettingsCard.tsx';
import { AI_ADDRESSES } from './aiAddresses.ts';
import { type AiSource, setAiSource, useAiSource } from './aiSwitches.ts';
import { askStatus, serviceFault, useAssistantService } from './assistantService.ts';
import { Outcome } from './Outcome.tsx';

type Provider = OwnAiSettings['provider'];

/** Which AI answers in the panel; for the user's own, where it is and its key. */
export function OwnAi({ onKeyWanted }: { onKeyWanted: () => void }) {
  const { signedIn } = useAccount();
  const { status, isDown } = useAssistantService();
  const source = useAiSource();
  const own = source === 'own' || !signedIn;
  const choose = (next: AiSource) => {
    setAiSource(next);
    askStatus();
  };
  const sources = [
    ...(signedIn ? [{ value: 'cloud' as const, title: translate('ownAi.srcCloud') }] : []),
    { value: 'own' as const, title: translate('ownAi.srcOwn') },
  ];
  return (
    <SettingsCard title={translate('ownAi.title')} lead={translate('ownAi.lead')}>
      <div>
        <h4>{translate('ownAi.panelOn')}</h4>
        <Choices
          label={translate('ownAi.panelOn')}
          value={own ? 'own' : 'cloud'}
          onChange={choose}
          options={sources}
        />
      </div>
      {own && isDown && <Note kind="warn">{translate('ownAi.serverDown')}</Note>}
      {own && !isDown && status && <OwnAiForm stored={status.own} onKeyWanted={onKeyWanted} />}
    </SettingsCard>
  );
}

function OwnAiForm({ stored, onKeyWanted }: { stored: OwnAiSettings; onKeyWanted: () => void }) {
  const [provider, setProvider] = useState<Provider>(stored.provider);
  const [baseUrl, setBaseUrl] = useState(stored.baseUrl);
  const [model, setModel] = useState(stored.model);
  const [key, setKey] = useState('');
  const [message, setMessage] = useState<{ text: string; isError: boolean }>();
  const [busy, setBusy] = useState(false);
  useEffect(() => {
    setProvider(stored.provider);
    setBaseUrl(stored.baseUrl);
    setModel(stored.model);
  }, [stored.provider, stored.baseUrl, stored.model]);

  const save = async () => {
    setMessage(undefined);
    setBusy(true);
    try {
      await localPost('/api/own-ai', { provider, baseUrl, model, key });
      setKey('');
      setAiSource('own');
      await askStatus();
      if (provider === 'anthropic') onKeyWanted();
      else setMessage({ text: translate('ownAi.saved'), isError: false });
    } catch (error) {
      setMessage({ text: serviceFault(error) || translate('ownAi.saveFailed'), isError: true });
    } finally {
      setBusy(false);
    }
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    save();
  };
  return (
    <form noValidate onSubmit={submit} className={styles.column}>
      <Choices
        label={translate('ownAi.title')}
        value={provider}
        onChange={setProvider}
        options={[
          { value: 'anthropic', title: translate('ownAi.provClaude') },
          { value: 'openai', title: translate('ownAi.provOpenAi') },
        ]}
      />
      {provider === 'anthropic' ? (
        <div>
          <Button type="submit" look="main" busy={busy}>
            {translate('ownAi.useClaude')}
          </Button>
        </div>
      ) : (
        <FieldStack>
          <div className={styles.row}>
            {presets().map(({ title, address }) => (
              <Button key={address} aria-pressed={baseUrl === address} onClick={() => setBaseUrl(address)}>
                {title}
              </Button>
            ))}
          </div>
          {/* Only models on this computer are reached without encryption. */}
          {baseUrl.trim().startsWith('http:') && <Note>{translate('ownAi.localWindow')}</Note>}
          <TextField
            label={translate('ownAi.url')}
            type="url"
            placeholder="https://…/v1"
            value={baseUrl}
            onChange={setBaseUrl}
          />
          <TextField
            label={translate('ownAi.model')}
            placeholder={translate('ownAi.modelHint')}
            value={model}
            onChange={setModel}
          />
          <PasswordField
            label={translate('ownAi.key')}
            autoComplete="off"
            placeholder={stored.keySet ? translate('ownAi.keyKept') : 'sk-…'}
            value={key}
            onChange={setKey}
          />
          <div>
            <Button
              type="submit"
              look="main"
              busy={busy}
              disabled={baseUrl.trim() === '' || model.trim() === ''}
            >
              {translate('ownAi.save')}
            </Button>
          </div>
          <Note>{translate('ownAi.keyLocal')}</Note>
        </FieldStack>
      )}
      {message && <Outcome isError={message.isError}>{message.text}</Outcome>}
    </form>
  );
}

function presets(): { title: string; address: string }[] {
  const { openai, deepseek, openrouter, ollama } = AI_ADDRESSES;
  return [
    { title: 'OpenAI (ChatGPT)', address: openai },
    { title: 'DeepSeek', address: deepseek },
    { title: 'OpenRouter', address: openrouter },
    { title: translate('ownAi.presetLocal'), address: ollama },
  ];
}
