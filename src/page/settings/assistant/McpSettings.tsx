import { useEffect, useRef, useState } from 'react';
import type { ClaudeInstalled, McpInfo } from '../../../assistant/messages.ts';
import { Button, LinkButton } from '../../kit/Button.tsx';
import { CheckBox } from '../../kit/fields/Switches.tsx';
import { Note } from '../../kit/Note.tsx';
import { translate } from '../../kit/texts/translate.ts';
import { useRequest } from '../../kit/useRequest.ts';
import { localPost, localRequest, type StoreError } from '../../store/storeRequest.ts';
import styles from '../Settings.module.css';
import { SettingsCard } from '../SettingsCard.tsx';
import { AI_ADDRESSES } from './aiAddresses.ts';
import { setMcpBridge, useMcpBridge } from './aiSwitches.ts';
import { serviceFault, useAssistantService } from './assistantService.ts';
import { Outcome } from './Outcome.tsx';

const AGAIN_MS = 1500;

/** Lets the AI programs of the user at the open project. */
export function McpSettings() {
  const isOn = useMcpBridge();
  const { isDown } = useAssistantService();
  const { info, isOld } = useMcpInfo(isOn, isDown);
  return (
    <SettingsCard title={translate('ownAi.mcpTitle')} lead={translate('ownAi.mcpLead')}>
      {isDown || isOld ? (
        <Note kind="warn">{translate(isDown ? 'ownAi.serverDown' : 'ownAi.restart')}</Note>
      ) : (
        <>
          <div>
            <CheckBox label={translate('ownAi.allow')} checked={isOn} onChange={setMcpBridge} />
            {isOn && <Note>{translate(info?.connected ? 'ownAi.connected' : 'ownAi.connecting')}</Note>}
          </div>
          <ClaudeDesktop />
          <OtherPrograms info={info} />
        </>
      )}
    </SettingsCard>
  );
}

function ClaudeDesktop() {
  const [done, setDone] = useState<string>();
  const { busy, error, run } = useRequest();
  const install = () => {
    setDone(undefined);
    setMcpBridge(true);
    run(async () => {
      const installed = await localPost<ClaudeInstalled>('/api/mcp/claude', {}).catch((refusal) => {
        throw new Error(serviceFault(refusal) || translate('ownAi.saveFailed'));
      });
      setDone(translate('ownAi.claudeDone', { file: installed.file }));
    });
  };
  return (
    <div className={styles.column}>
      <ol>
        <li>
          {translate('ownAi.step1')}{' '}
          <a href={AI_ADDRESSES.claudeDesktop} target="_blank" rel="noreferrer">
            {AI_ADDRESSES.claudeDesktop.replace('https://', '')}
          </a>
        </li>
        <li>
          {translate('ownAi.step2')}{' '}
          <Button busy={busy} onClick={install}>
            {translate('ownAi.installClaude')}
          </Button>
        </li>
        <li>{translate('ownAi.step3')}</li>
        <li>{translate('ownAi.step4')}</li>
      </ol>
      {done && <Outcome>{done}</Outcome>}
      {error && <Outcome isError>{error}</Outcome>}
    </div>
  );
}

function OtherPrograms({ info }: { info: McpInfo | undefined }) {
  const [isOpen, setOpen] = useState(false);
  const [isCopied, setCopied] = useState(false);
  const shown = useRef<HTMLPreElement>(null);
  const copy = async (text: string) => {
    try {
      await navigator.clipboard.writeText(text);
      setCopied(true);
    } catch {
      getSelection()?.selectAllChildren(shown.current!); // for Ctrl+C
    }
  };
  const text = info && configurationOf(info);
  return (
    <div className={styles.column}>
      <div>
        <LinkButton aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {translate('ownAi.other')}
        </LinkButton>
      </div>
      {isOpen && text && (
        <>
          <p>{translate('ownAi.otherHint')}</p>
          <pre ref={shown} className={styles.preview}>
            {text}
          </pre>
          <div>
            <Button icon={isCopied ? 'check' : 'copy'} onClick={() => copy(text)}>
              {translate('ownAi.copy')}
            </Button>
          </div>
          <Note>{translate('ownAi.tokenNote')}</Note>
        </>
      )}
    </div>
  );
}

/** The configuration as the programs keep it in their settings. */
function configurationOf({ url, token }: McpInfo): string {
  const kelvora = { url, headers: { Authorization: `Bearer ${token}` } };
  return JSON.stringify({ mcpServers: { kelvora } }, null, 2);
}

/** How to get at the open project; asked again until a window answers for it. `isOld`: the service does not know. */
function useMcpInfo(isOn: boolean, isDown: boolean): { info?: McpInfo; isOld: boolean } {
  const [state, setState] = useState<{ info?: McpInfo; isOld: boolean }>({ isOld: false });
  useEffect(() => {
    if (isDown) return;
    let again: ReturnType<typeof setTimeout>;
    let isShown = true;
    const look = async () => {
      const next = await localRequest<McpInfo>('/api/mcp').then(
        (info) => ({ info, isOld: false }),
        ({ status }: StoreError) => ({ isOld: status === 404 }),
      );
      if (!isShown) return;
      setState(next);
      if (isOn && !('info' in next && next.info.connected)) again = setTimeout(look, AGAIN_MS);
    };
    look();
    return () => {
      isShown = false;
      clearTimeout(again);
    };
  }, [isOn, isDown]);
  return state;
}
