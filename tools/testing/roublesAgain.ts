// Runs with every test file of the core: these share their modules, the currency among them. A test that chooses
// another one leaves it to no other test.
import { afterEach } from 'vitest';
import { setRegion } from '../../src/core/text/region.ts';

afterEach(() => void setRegion());
