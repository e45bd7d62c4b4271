import { StrictMode, useEffect, useState } from 'react';
import { createRoot } from 'react-dom/client';
import './kit/base.css';

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <h1>Kelvora</h1>
    <ProjectsFolder />
  </StrictMode>,
);

/** Where the projects lie, as the local server says it. */
function ProjectsFolder() {
  const [text, setText] = useState('');
  useEffect(() => {
    fetch('/api/projects/dir')
      .then((answer) => answer.json())
      .then(({ dir }: { dir: string }) => setText(`Папка проектов: ${dir}`))
      .catch(() => setText('Нет связи с программой: перезапустите Кельвора.'));
  }, []);
  return <p>{text}</p>;
}
