import { useEffect } from 'react';
import { askStatus, type ServiceState, useAssistantService } from '../settings/assistant/assistantService.ts';
import { useSettingsDialog } from '../settings/openSettings.ts';

const JOB_MS = 1500;
const TROUBLE_MS = 5000;
/** Answers of the archive's batches come by themselves, within the hour. */
const BATCH_MS = 60_000;

export interface AssistantState extends ServiceState {
  /** A question would be answered. */
  usable: boolean;
}

/** The state of the service on this computer, kept fresh while `isNeeded`; a question to the server needs none. */
export function useAssistantStatus(isNeeded: boolean): AssistantState {
  const service = useAssistantService();
  const { open: inSettings } = useSettingsDialog();
  const { status, isDown } = service;
  const isAsked = isNeeded && !inSettings;
  useEffect(() => {
    if (isAsked) askStatus();
  }, [isAsked]);

  const { job, key, index } = status ?? {};
  const isWorking = job && job.result === undefined && job.error === undefined;
  const hasTrouble = isDown || key === 'offline';
  const again = isWorking ? JOB_MS : hasTrouble ? TROUBLE_MS : index?.queued ? BATCH_MS : undefined;
  // Each answer is a new state, and asks for the next one.
  useEffect(() => {
    if (!isAsked || again === undefined) return;
    const timer = setTimeout(askStatus, again);
    return () => clearTimeout(timer);
  }, [isAsked, again, service]);
  return { ...service, usable: !isNeeded || (!isDown && key === 'ok') };
}
