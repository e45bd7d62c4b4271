// What a model has written, as paragraphs, lists, bold words and addresses. Everything else in it is plain text.

export interface Piece {
  text: string;
  bold?: true;
  /** A web address. */
  href?: string;
}

export type Block =
  { kind: 'text' | 'title'; pieces: Piece[] } | { kind: 'list'; first?: number; items: Piece[][] };

const TITLE = /^#{1,6}\s+(.+)$/;
/**
 * An item needs a space and some text after its mark, so "-5" or a lone "-" stays text. Only a
 * numbered item fills the first group.
 */
const ITEM = /^\s*(?:[-*•]|(\d{1,3})[.)])\s+(\S.*)$/;
/** Bold words; `[words](address)`; an address as it stands. No part can run over the start of another one. */
const MARKS = /\*\*([^*\n]+)\*\*|\[([^[\]\n]+)\]\((https?:\/\/[^\s()]+)\)|https?:\/\/[^\s<>()«»"]+/g;

/**
 * Goes line by line: plain lines gather in lines until a title, an item or an empty line makes
 * them one paragraph, with their line breaks kept.
 */
export function answerBlocks(text: string): Block[] {
  const blocks: Block[] = [];
  let lines: string[] = [];
  const endText = () => {
    if (lines.length > 0) blocks.push({ kind: 'text', pieces: piecesOf(lines.join('\n')) });
    lines = [];
  };
  for (const line of text.split('\n')) {
    const title = TITLE.exec(line)?.[1];
    const [, number, item] = ITEM.exec(line) ?? [];
    if (item !== undefined) {
      endText();
      const last = blocks.at(-1);
      const isNumbered = number !== undefined;
      // An empty line adds no block, so "2. раз", an empty line and "3. два" make one list with
      // first 2. A dash after them starts another list, since only one of the two has numbers.
      if (last?.kind === 'list' && (last.first !== undefined) === isNumbered) {
        last.items.push(piecesOf(item));
      } else {
        blocks.push({
          kind: 'list',
          ...(isNumbered && { first: Number(number) }),
          items: [piecesOf(item)],
        });
      }
    } else if (title !== undefined) {
      endText();
      blocks.push({ kind: 'title', pieces: piecesOf(title) });
    } else if (line.trim() === '') {
      endText();
    } else {
      lines.push(line);
    }
  }
  // The last paragraph has no line after it that would end it.
  endText();
  return blocks;
}

function piecesOf(text: string): Piece[] {
  const pieces: Piece[] = [];
  // Where the text not yet put into a piece begins.
  let end = 0;
  for (const found of text.matchAll(MARKS)) {
    const [whole, bold, words, target] = found;
    if (found.index > end) pieces.push({ text: text.slice(end, found.index) });
    end = found.index + whole.length;
    if (bold !== undefined) {
      pieces.push({ text: bold, bold: true });
    } else {
      const address = target ?? whole.replace(/[.,;:!?]+$/, '');
      if (words && words !== address) pieces.push({ text: `${words}: ` });
      pieces.push({ text: address, href: address });
      // Moves back over the cut punctuation, so that it comes out as text in the next piece.
      if (!target) end -= whole.length - address.length;
    }
  }
  if (end < text.length) pieces.push({ text: text.slice(end) });
  return pieces;
}
