// The files of the page, as the window asks for them.
import { createReadStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, sep } from 'node:path';
import { pipeline } from 'node:stream/promises';

const MIME: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.pdf': 'application/pdf',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.map': 'application/json',
};

/** Answers with a file below `folder`; a path that names no file and has no extension is a place in the page. */
export async function serveStatic(
  request: IncomingMessage,
  answer: ServerResponse,
  folder: string,
): Promise<void> {
  const path = decodedPath(request.url!);
  if (path === undefined) return refuse(answer, 400);
  const asked = join(folder, path);
  if (asked !== folder && !asked.startsWith(folder + sep)) return refuse(answer, 403);
  const found = (await fileAt(asked)) ?? (extname(path) ? undefined : await fileAt(folder));
  if (!found) return refuse(answer, 404);
  answer.writeHead(200, {
    'Content-Type': MIME[extname(found.path).toLowerCase()] ?? 'application/octet-stream',
    'Content-Length': found.size,
    // The build names its files after their content; only the document that lists them changes.
    'Cache-Control': found.path.endsWith('index.html') ? 'no-cache' : 'max-age=31536000, immutable',
  });
  if (request.method === 'HEAD') answer.end();
  else await pipeline(createReadStream(found.path), answer);
}

/** The path of a raw address, taken literally: `URL` would resolve the dots that have to be refused. */
function decodedPath(url: string): string | undefined {
  try {
    const path = decodeURIComponent(url.split('?', 1)[0]!);
    return path.includes('\0') ? undefined : path;
  } catch {
    return undefined;
  }
}

/** The file at `path`, or the index of the folder there. */
async function fileAt(path: string): Promise<{ path: string; size: number } | undefined> {
  const info = await stat(path).catch(() => undefined);
  if (info?.isDirectory()) return fileAt(join(path, 'index.html'));
  return info?.isFile() ? { path, size: info.size } : undefined;
}

function refuse(answer: ServerResponse, status: number): void {
  answer.writeHead(status).end();
}
