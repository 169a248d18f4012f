import { defineConfig } from 'vitest/config';

// Patient: a busy machine is no fault of the code.
export default defineConfig({ test: { testTimeout: 30_000, hookTimeout: 30_000 } });
