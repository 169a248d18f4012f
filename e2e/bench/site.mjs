// `node e2e/bench/site.mjs` measures the largest paint of a content page on a slow phone. The demo API and the built
// server must be running, the latter on PORT (4300).
import { chromium } from '@playwright/test';
import { browserOptions } from '../chromium.ts';
import { reportFirstPaint } from './first-paint.mjs';

const browser = await chromium.launch(await browserOptions());
await reportFirstPaint(browser, ['/es/content/pages/51']);
await browser.close();
