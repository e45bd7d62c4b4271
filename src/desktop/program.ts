// The running program: the server, the assistant, the window, and what the page asks of them.
import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { projectsApi } from '../store/api.ts';
import { listProjects } from '../store/projectList.ts';
import { folderOfProcess } from '../store/projectsFolder.ts';
import { nameSetAside } from '../store/setAside.ts';
import type { ShellHooks } from '../store/shellHooks.ts';
import { keepSummaries } from '../store/summaries.ts';
import { ownAccounts } from './accounts.ts';
import { type AssistantProcess, startAssistant } from './assistantProcess.ts';
import { folderDialog } from './dialogs.ts';
import { applyPaths, knownFolders } from './folders.ts';
import { startServer } from './localServer.ts';
import { type Log, openLog } from './log.ts';
import { beOnlyCopy } from './onlyCopy.ts';
import { openOutside, showFolder } from './outside.ts';
import { saveSettings } from './settings.ts';
import { openWindow, type ProgramWindow } from './window.ts';

export interface ProgramSettings {
  version: string;
  /** The program's own folder of this user. */
  userData: string;
  pageFolder: string;
  port: number;
  assistantScript: string;
  assistantPort: number;
  /** Program file of the browser that makes the window, when there is one. */
  browser: string | undefined;
  browserArgs: string[];
}

export interface Program {
  origin: string;
  /** The window; absent when this computer shows none: the user's usual browser has opened the page then. */
  window: ProgramWindow | undefined;
  /** Ends everything that was started. */
  stop(): Promise<void>;
}

/** Starts the program, unless another copy runs, which then comes forward, or its port is taken. */
export async function startProgram(
  settings: ProgramSettings,
): Promise<Program | 'already running' | 'port taken'> {
  const { userData, pageFolder, assistantPort } = settings;
  mkdirSync(userData, { recursive: true });
  const log = openLog(userData);
  let comeForward = async () => {}; // before the window is there, it is about to come by itself
  const place = await beOnlyCopy(userData, () => comeForward());
  if (!place) return 'already running';

  log(`запуск ${settings.version}`);
  applyPaths(userData, log);
  const shellHooks: ShellHooks = { openPath: showFolder };
  const projects = folderOfProcess(shellHooks);
  const services = [
    {
      prefix: '/api/projects',
      name: 'projects',
      handle: projectsApi(projects, shellHooks, knownFolders(userData)),
    },
    ownAccounts(userData, log),
  ];
  let assistant: AssistantProcess | undefined; // started once the program's own port is taken
  const server = await startServer({
    port: settings.port,
    pageFolder,
    assistantPort: () => assistant?.port(),
    services,
    log,
  }).catch((error) => log(`сервер: ${error}`));
  if (!server) {
    place.close();
    return 'port taken';
  }

  assistant = startAssistant({ script: settings.assistantScript, port: assistantPort, userData, log });
  shellHooks.setProjectsDir = (folder) => {
    saveSettings(userData, { projectsDir: folder });
    log(`проекты (настройки): ${folder}`);
    assistant?.restart();
  };
  const pickFolder = folderDialog();
  if (pickFolder) shellHooks.pickFolder = pickFolder;

  const opening = showWindow(settings, server.origin, shellHooks, log);
  // The page asks for the list first. While the browser starts there is time to read the projects for it.
  nameSetAside(projects.path());
  keepSummaries(join(userData, 'projects-list.json'));
  listProjects(projects.path()).catch((error) => log(`projects: ${error}`));
  const window = await opening;
  comeForward = window?.focus ?? (async () => openOutside(server.origin, log));
  if (!window) comeForward();
  return {
    origin: server.origin,
    window,
    async stop() {
      await Promise.all([assistant?.stop(), window?.close()]);
      await server.close();
      place.close();
    },
  };
}

/** The program's window, when this computer can show one, with what it does for the page. */
async function showWindow(
  { browser, browserArgs, userData }: ProgramSettings,
  origin: string,
  shellHooks: ShellHooks,
  log: Log,
): Promise<ProgramWindow | undefined> {
  if (!browser) {
    log('окно: нет подходящего браузера');
    return undefined;
  }
  const window = openWindow({
    browser,
    browserArgs,
    profile: join(userData, 'window'),
    origin,
    openOutside: (url) => openOutside(url, log),
    log,
  });
  const hooks: ShellHooks = {
    checkUpdates: async () => ({ state: 'off' }),
    titleBar: ({ color }) => {
      window.paintTitle(color).catch((error) => log(`titlebar: ${error}`));
    },
    printPdf: window.printPdf,
    isOwnWindow: window.isSender,
  };
  Object.assign(shellHooks, hooks); // before the page is there to ask for them
  window.closed.then(() => {
    for (const name of Object.keys(hooks)) delete shellHooks[name as keyof ShellHooks];
  });
  log('автообновление не настроено');
  try {
    await window.opened;
    return window;
  } catch (error) {
    log(`окно: ${error}`);
    return undefined;
  }
}
