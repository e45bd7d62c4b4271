/*
 * Turns an answer's text into React elements. The text is cut into blocks, each drawn as a
 * paragraph or a list, and the pieces inside become links, bold or plain text.
 */
import { memo } from 'react';
import styles from './Assistant.module.css';
import { answerBlocks, type Block, type Piece } from './answerBlocks.ts';

/** What a model has written. Nothing of it gets into the page as markup. */
export const AnswerText = memo(function AnswerText({ text }: { text: string }) {
  return (
    <div className={styles.text}>
      {answerBlocks(text).map((block, i) => (
        <TextBlock key={i} block={block} />
      ))}
    </div>
  );
});

function TextBlock({ block }: { block: Block }) {
  if (block.kind !== 'list') {
    return (
      <p className={block.kind === 'title' ? styles.textTitle : undefined}>
        <Pieces pieces={block.pieces} />
      </p>
    );
  }
  const items = block.items.map((pieces, i) => (
    <li key={i}>
      <Pieces pieces={pieces} />
    </li>
  ));
  // Compared with undefined because a list may start at 0: first 0 or 3 gives a numbered list from
  // there, undefined gives bullets.
  return block.first === undefined ? <ul>{items}</ul> : <ol start={block.first}>{items}</ol>;
}

function Pieces({ pieces }: { pieces: readonly Piece[] }) {
  return pieces.map(({ text, bold, href }, i) => {
    const key = `${i}`;
    // A link wins over bold: a piece with both is drawn as a plain link.
    if (href) {
      return (
        <a key={key} href={href} target="_blank" rel="noreferrer">
          {text}
        </a>
      );
    }
    return bold ? <strong key={key}>{text}</strong> : text;
  });
}
