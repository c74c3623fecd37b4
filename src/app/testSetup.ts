// Runs before each test file: they share the modules, which take longer to load than most tests to run, and nothing else.
import { vi } from 'vitest';
import { resources } from '../engine/resources.ts';
import { forgetGame } from './testing.ts';

vi.restoreAllMocks();
resources.forget();
forgetGame();
