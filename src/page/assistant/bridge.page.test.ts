// Another program at the project that is open in the window, with the real page, server and service between them.
import { readFileSync } from 'node:fs';
import { Client, StreamableHTTPClientTransport } from '@modelcontextprotocol/client';
import { StdioClientTransport } from '@modelcontextprotocol/client/stdio';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { freePort } from '../../../tools/testing/freePort.ts';
import { openNewProject, openProgram, type PageProgram } from '../../../tools/testing/pageTest.ts';
import { configOf } from '../../assistant/config.ts';
import type { ClaudeInstalled, McpInfo } from '../../assistant/messages.ts';
import { type AssistantServer, startAssistantServer } from '../../assistant/server.ts';

/**
 * Shared by all the tests, which run in order on one open project: each begins with what the one
 * before it has left there.
 */
let program: PageProgram;
let service: AssistantServer;
let client: Client;

beforeAll(async () => {
  // Chosen before anything starts, because the program and the service must both be given the same
  // port.
  const port = await freePort();
  program = await openProgram({}, port);
  process.env.NIVALO_WEB_PORTS = new URL(program.origin).port;
  process.env.HOME = program.projects;
  service = await startAssistantServer({ ...configOf(), port });
  // The page's own server tells the address and the token; from there the client talks to that
  // address directly.
  const { url, token }: McpInfo = await (await fetch(`${program.origin}/api/mcp`)).json();
  client = new Client({ name: 'test', title: 'Редактор', version: '1' });
  const headers = { Authorization: `Bearer ${token}` };
  await client.connect(new StreamableHTTPClientTransport(new URL(url), { requestInit: { headers } }));

  const { page } = program;
  // The switch is stored first and the page loaded again, so that it starts with the bridge on.
  await page.evaluate(() => localStorage.setItem('nivalo-calc:mcp-bridge', '1'));
  await page.reload();
  await openNewProject(page);
  // An edit sent before the page holds its line would have no project to reach.
  await vi.waitFor(async () => expect(await isConnected()).toBe(true), { timeout: 10_000 });
});
// When the setup fails halfway, what was never started is undefined and is passed over.
afterAll(async () => {
  await client?.close();
  await program?.close();
  await service?.close();
});

async function isConnected(): Promise<boolean> {
  return (await (await fetch(`${program.origin}/api/mcp`)).json()).connected;
}

/**
 * Sends all edits in one call, which the page takes back with one undo. A call that is refused as
 * a whole fails here and not later at some field.
 */
async function edit(...edits: object[]): Promise<void> {
  const { isError } = await client.callTool({ name: 'edit_project', arguments: { edits } });
  expect(isError).toBeUndefined();
}

it('shows the edits of another program at once, and one Ctrl+Z takes them back', async () => {
  const { page } = program;
  const length = page.getByLabel('Длина (стены Б, Г), м');
  // A field and a name in one call: the notice counts both as fields, and one undo must return the
  // length from 17 to 12.
  await edit({ field: 'room.length', value: 17 }, { action: 'rename_chamber', value: 'Яблоки' });
  await page.getByText('Редактор: изменено 2 поля. Отменить — Ctrl+Z.').waitFor();
  expect(await length.inputValue()).toBe('17');
  await page.locator('svg').getByText('Яблоки').first().waitFor();
  await page.keyboard.press('Control+KeyZ');
  await expect.poll(() => length.inputValue()).toBe('12');
});

it('gives everything back when a model has deleted all it could', async () => {
  const { page } = program;
  const rooms = page.locator('svg').getByText(/^Камера \d$/);
  // One room is there already, so two more make three.
  await edit({ action: 'add_room', length: 6, width: 6 }, { action: 'add_room', length: 6, width: 6 });
  await expect.poll(() => rooms.count()).toBe(3);
  const all = ['Камера 1', 'Камера 2', 'Камера 3'];
  // The last room cannot be removed: of three removals two are done, which is the number in the
  // notice. The call still succeeds, because the page replies with an error only when nothing at
  // all was changed.
  await edit(...all.map((chamber) => ({ action: 'remove_chamber', chamber })));
  await page.getByText('Редактор: изменено 2 поля. Отменить — Ctrl+Z.').waitFor();
  await expect.poll(() => rooms.count()).toBe(1);
  // The first undo brings back the two removed rooms, the second takes away the two added ones: 1,
  // 3, 1.
  await page.keyboard.press('Control+KeyZ');
  await expect.poll(() => rooms.count()).toBe(3);
  await page.keyboard.press('Control+KeyZ');
  await expect.poll(() => rooms.count()).toBe(1);
});

it('leaves what is being typed alone', async () => {
  const { page } = program;
  const field = (name: string) => page.getByLabel(name, { exact: true });
  const [length, width, height] = [
    field('Длина (стены Б, Г), м'),
    field('Ширина (стены А, В), м'),
    field('Высота, м'),
  ];
  // Selects what is in the field first, so that the new text replaces it.
  const type = async (text: string) => {
    await page.keyboard.press('Control+KeyA');
    await page.keyboard.type(text);
  };
  await length.click();
  await type('1'); // counts when the field is left
  await edit({ field: 'room.width', value: 8 });
  await expect.poll(() => width.inputValue()).toBe('8');
  // Typed without selecting: it gives 15 only if the edit of the width has left the unfinished 1,
  // the focus and the cursor where they were.
  await page.keyboard.type('5');
  await height.click();
  await type('6'); // counts at once
  await edit({ field: 'room.width', value: 9 });
  await expect.poll(() => width.inputValue()).toBe('9');
  // Takes back only the last edit from outside, width 9 to 8. The length and the height that were
  // typed by hand must stay.
  await page.keyboard.press('Control+KeyZ');
  await expect.poll(() => width.inputValue()).toBe('8');
  expect([await length.inputValue(), await height.inputValue()]).toEqual(['15', '6']);
});

it('takes edits through the command that Claude Desktop starts', async () => {
  const { page, origin } = program;
  // Writes the settings file whose path comes back. The test then starts the command from that
  // file as it stands there.
  const installed = await fetch(`${origin}/api/mcp/claude`, { method: 'POST' });
  const { file }: ClaudeInstalled = await installed.json();
  const { command, args } = JSON.parse(readFileSync(file, 'utf8')).mcpServers.kelvora;
  // It has no title, so the notice shows its name; the first client is shown by its title.
  const claude = new Client({ name: 'Claude', version: '1' });
  await claude.connect(new StdioClientTransport({ command, args, env: { HOME: process.env.HOME! } }));
  const edits = [{ field: 'room.height', value: 7 }];
  await claude.callTool({ name: 'edit_project', arguments: { edits } });
  await page.getByText('Claude: изменено 1 поле. Отменить — Ctrl+Z.').waitFor();
  const height = page.getByLabel('Высота, м', { exact: true });
  expect(await height.inputValue()).toBe('7');
  await page.keyboard.press('Control+KeyZ');
  await expect.poll(() => height.inputValue()).not.toBe('7');
  await claude.close();
});

it('goes to the window that the user works in', async () => {
  const { page, origin } = program;
  const lines: string[] = [];
  // Answered, the window has the line.
  page.context().on('response', (response) => {
    // The ending leaves out the replies, which go to /api/bridge/reply. What remains are the lines
    // themselves, noted by the window that got them.
    if (response.url().endsWith('/api/bridge'))
      lines.push(response.frame().page() === page ? 'first' : 'second');
  });
  // The same browser context shares the stored switch, so this window asks for the line as soon as
  // a project is open in it.
  const second = await page.context().newPage();
  await second.goto(origin);
  await second.getByRole('gridcell', { name: 'Юг', exact: true }).dblclick();
  const width = (one: typeof page) => one.getByLabel('Ширина (стены А, В), м', { exact: true });
  await width(second).waitFor();
  await expect.poll(() => lines).toEqual(['second']);
  await edit({ field: 'room.width', value: 11 });
  await expect.poll(() => width(second).inputValue()).toBe('11');
  const comeBack = async () => {
    // The window that lost the line listens for this event, so sending it stands for the user
    // coming back.
    await page.evaluate(() => window.dispatchEvent(new Event('focus')));
    return lines;
  };
  // Again until the window has heard that it lost the line: before that it does not ask for it.
  await expect.poll(comeBack).toEqual(['second', 'first']);
  await edit({ field: 'room.width', value: 12 });
  await expect.poll(() => width(page).inputValue()).toBe('12');
  // The second window must not ask again by itself, and the first one stops listening for focus
  // once it asks. Otherwise the line would go to and fro.
  expect(lines).toHaveLength(2);
  await second.close();
});

// Stays last, because it leaves the project that the other tests work in.
it('lets go of the line while the projects list is shown', async () => {
  const { page } = program;
  await page.getByRole('button', { name: 'Проекты' }).first().click();
  await expect.poll(isConnected, { timeout: 10_000 }).toBe(false);
});
