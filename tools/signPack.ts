// Newer catalogues and prices for a firm's programs. They take only what its key has signed.
//   npx node tools/signPack.ts key firm.key                 makes a key; the page built next checks packs with it
//   npx node tools/signPack.ts table archive-prices         prints the built-in table, to be changed
//   npx node tools/signPack.ts sign firm.key FOLDER/packs archive-prices new.json
//                                                           FOLDER: what the service prints as its data
import { createHash, createPrivateKey, generateKeyPairSync, type KeyObject, sign } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { MANIFEST_FILE, packFile } from '../src/cloud/dataPacks.ts';
import type { DataManifest, PackEntry, SignedManifest } from '../src/cloud/records.ts';
import { DATA_PACKS, isPackName, type PackName, packFault } from '../src/core/data/dataPacks.ts';
import { writeWhole } from '../src/server/wholeFile.ts';

const BUILD_FILE = join(import.meta.dirname, '../build.json');
export const PREFIX = 'kelvora-packs1:';

/** Makes a private key, for its owner alone, and gives the public one. */
export function makeKey(file: string): string {
  const { privateKey } = generateKeyPairSync('ed25519');
  writeFileSync(file, privateKey.export({ type: 'pkcs8', format: 'pem' }), { mode: 0o600, flag: 'wx' });
  return privateKey.export({ format: 'jwk' }).x!;
}

/** Lays a new table into the service's folder, as the next version of its pack. */
export function publish(keyFile: string, folder: string, name: PackName, data: unknown): PackEntry {
  const fault = packFault(name, data);
  if (fault !== undefined) throw new Error(`The programs would refuse this table: ${fault}`);
  const key = createPrivateKey(readFileSync(keyFile));
  mkdirSync(folder, { recursive: true });
  const manifestFile = join(folder, MANIFEST_FILE);
  const { issued, packs }: DataManifest = existsSync(manifestFile)
    ? JSON.parse((JSON.parse(readFileSync(manifestFile, 'utf8')) as SignedManifest).manifest)
    : { issued: 0, packs: [] };
  const text = JSON.stringify({ data });
  const entry: PackEntry = {
    name,
    version: nextVersion(packs.find((pack) => pack.name === name)),
    made: Date.now(),
    sha256: createHash('sha256').update(text).digest('hex'),
  };
  writeWhole(join(folder, packFile(entry)), text);
  const next: DataManifest = {
    issued: Math.max(Date.now(), issued + 1),
    packs: [...packs.filter((pack) => pack.name !== name), entry],
  };
  writeWhole(manifestFile, JSON.stringify(signed(next, key)));
  return entry;
}

function signed(manifest: DataManifest, key: KeyObject): SignedManifest {
  const text = JSON.stringify(manifest);
  return { manifest: text, sig: sign(null, Buffer.from(PREFIX + text), key).toString('base64url') };
}

function nextVersion(last: PackEntry | undefined): string {
  const [major, minor] = last?.version.split('.') ?? ['1', '-1'];
  return `${major}.${Number(minor) + 1}`;
}

/** Lets the page that is built next take packs of this key, too. */
function trustKey(publicKey: string): void {
  const settings = existsSync(BUILD_FILE) ? JSON.parse(readFileSync(BUILD_FILE, 'utf8')) : {};
  const packKeys = [...(settings.packKeys ?? []), publicKey];
  writeFileSync(BUILD_FILE, `${JSON.stringify({ ...settings, packKeys, packPrefix: PREFIX }, null, 2)}\n`);
}

function run([command, first = '', folder = '', name = first, table = '']: string[]): string {
  if (command === 'key' && first) {
    trustKey(makeKey(first));
    return `${first}: keep it to yourself. Its public half stands in build.json for the next build of the page.`;
  }
  if (!isPackName(name)) return `${usage()}\n\nTables: ${Object.keys(DATA_PACKS).join(', ')}`;
  if (command === 'table') return JSON.stringify(DATA_PACKS[name].table, null, 2);
  if (command !== 'sign') return usage();
  const { version } = publish(first, folder, name, JSON.parse(readFileSync(table, 'utf8')));
  return `${name} ${version} lies in ${folder}`;
}

function usage(): string {
  const lines = readFileSync(import.meta.filename, 'utf8').split('\n');
  return lines
    .slice(
      0,
      lines.findIndex((line) => !line.startsWith('//')),
    )
    .map((line) => line.slice(3))
    .join('\n');
}

if (import.meta.main) console.log(run(process.argv.slice(2)));
