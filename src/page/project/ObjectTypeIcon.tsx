import type { ObjectTypeId } from '../../core/records.ts';
import styles from './ObjectTypeIcon.module.css';

/** What stands where, on a field of 96 × 64. */
const DRAWINGS: Record<
  ObjectTypeId,
  { roof?: string; posts?: string; cold?: string; warm?: string; hall?: boolean }
> = {
  inside: { hall: true, cold: 'M32 34h32v18H32z' },
  outdoor: { roof: 'M18 24 48 10 78 24', posts: 'M24 22v30M72 22v30', cold: 'M32 32h32v20H32z' },
  warehouse: {
    roof: 'M6 24 48 8 90 24',
    cold: 'M12 30h24v22H12zM36 30h22v22H36zM72 30h12v22H72z',
    warm: 'M58 30h14v22H58z',
  },
  dry: { roof: 'M6 24 48 8 90 24', warm: 'M12 30h72v22H12zM48 30v22' },
};

/** The object type as a small front view. */
export function ObjectTypeIcon({ id }: { id: ObjectTypeId }) {
  const { roof, posts, cold, warm, hall } = DRAWINGS[id];
  return (
    <svg className={styles.icon} viewBox="0 0 96 64" width={96} height={64} aria-hidden="true">
      {hall && <path className={styles.hall} d="M8 12h80v40H8z" />}
      {hall && <path className={styles.hall} strokeDasharray="4 3" d="M8 22h80" />}
      {posts && <path className={styles.roof} d={posts} />}
      {warm && <path className={styles.warm} d={warm} />}
      {cold && <path className={styles.cold} d={cold} />}
      {roof && <path className={styles.roof} d={roof} />}
    </svg>
  );
}
