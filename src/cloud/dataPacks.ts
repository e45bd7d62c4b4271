// Newer reference tables for the users' programs, as `tools/signPack.ts` has laid them into a folder.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { JsonText, Refusal } from '../server/answer.ts';
import type { DataManifest, PackEntry, SignedManifest } from './records.ts';

export const MANIFEST_FILE = 'manifest.json';

export function packFile({ name, version }: Pick<PackEntry, 'name' | 'version'>): string {
  return `${name}-${version}.json`;
}

export function readManifest(folder: string): SignedManifest {
  return JSON.parse(textOf(folder, MANIFEST_FILE));
}

export function readPack(folder: string, query: URLSearchParams, isSignedIn: boolean): JsonText {
  const { packs }: DataManifest = JSON.parse(readManifest(folder).manifest);
  const pack = packs.find(
    ({ name, version }) => name === query.get('name') && version === query.get('version'),
  );
  if (!pack) throw new Refusal(404, 'Такого справочника на сервере нет.');
  if (pack.pro && !isSignedIn) throw new Refusal(401, 'Этот справочник — для вошедших в аккаунт.');
  return new JsonText(textOf(folder, packFile(pack)));
}

function textOf(folder: string, file: string): string {
  try {
    return readFileSync(join(folder, file), 'utf8');
  } catch {
    throw new Refusal(501, 'Обновлений справочников на этом сервере нет. Программа работает со встроенными.');
  }
}
