import { useEffect, useRef, useState } from 'react';
import type { ChamberInput } from '../../../core/records.ts';
import { doorsInto } from '../../../core/storage/floor.ts';
import type { StorageLayout } from '../../../core/storage/storageLayout.ts';
import { StorageLayoutDrawing } from '../../drawings/StorageLayoutDrawing.tsx';
import styles from './Storage.module.css';

/** Largest size of the plan, px. */
const LARGEST = { width: 560, height: 300 };

/** The plan of the goods, drawn for the width that it has: a picture made smaller would have no readable texts. */
export function StoragePlan({ input, layout }: { input: ChamberInput; layout: StorageLayout }) {
  const box = useRef<HTMLDivElement>(null);
  const [width, setWidth] = useState(LARGEST.width);
  useEffect(() => {
    const observer = new ResizeObserver(([entry]) => setWidth(Math.round(entry!.contentRect.width)));
    observer.observe(box.current!);
    return () => observer.disconnect();
  }, []);
  return (
    <div ref={box}>
      <StorageLayoutDrawing
        className={styles.plan}
        room={input.room}
        layout={layout}
        doors={doorsInto(input)}
        maxW={Math.min(LARGEST.width, width)}
        maxH={LARGEST.height}
      />
    </div>
  );
}
