// Projects folder and account compared when nothing has changed, as it happens many times a day.
import { Computer, madeUpService } from '../testing/madeUpAccount.ts';
import type { BenchRow } from './timing.ts';

const PROJECTS = 1000;

export async function rows(): Promise<BenchRow[]> {
  const service = madeUpService();
  const computer = new Computer('А', Date.now);
  for (let i = 0; i < PROJECTS; i++) {
    const text = JSON.stringify({ format: 'nivalo-calc', meta: { id: `p-${i}`, name: `Склад ${i}` } });
    computer.write(`${i} проект/Склад ${i}.nivalocalc.json`, text);
  }
  // Compared once off the clock, so that taking in the new files does not count as a sample.
  await computer.compare(service);
  // From here on the reads of the nine timed runs add up; the printed number is their sum, not
  // that of one run.
  computer.reads = 0;
  const samples: number[] = [];
  for (let run = 0; run < 9; run++) {
    const start = performance.now();
    await computer.compare(service);
    samples.push(performance.now() - start);
  }
  // Of nine sorted samples the fifth has four on either side.
  const ms = samples.sort((a, b) => a - b)[4]!;
  return [{ what: `${PROJECTS} projects that agree: ${computer.reads} files read`, ms }];
}
