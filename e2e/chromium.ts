/*
 * Picks the browser that the tests launch, with its arguments. A path from the environment is
 * taken untried. Otherwise the packaged build is run as a trial, first plainly and then with its
 * own libraries, and if that yields nothing, the disk is searched. Without a browser the process
 * ends with code 1.
 */
import { chromium as playwrightChromium } from '@playwright/test';
import packagedChromium, { inflate } from '@sparticuz/chromium';
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

interface Browser {
  executablePath: string;
  env?: NodeJS.ProcessEnv;
}

/**
 * A variable that is not set becomes an empty list, which flatMap drops, so join below never
 * receives undefined.
 */
const windowsFolders = ['LOCALAPPDATA', 'PROGRAMFILES', 'PROGRAMFILES(X86)'].flatMap((name) => process.env[name] ?? []);
const usualPlaces = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
  ...['google-chrome', 'chromium', 'chromium-browser', 'microsoft-edge'].map((name) => `/usr/bin/${name}`),
  ...windowsFolders.map((folder) => join(folder, 'Google/Chrome/Application/chrome.exe')),
  ...windowsFolders.map((folder) => join(folder, 'Microsoft/Edge/Application/msedge.exe')),
];

/** The browser named in CHROMIUM_PATH, else the one that comes with the packages, else an installed one. */
export async function browserOptions() {
  const named = process.env['CHROMIUM_PATH'];
  // An empty CHROMIUM_PATH counts as not set.
  const browser = named ? { executablePath: named } : ((await packagedBrowser()) ?? installedBrowser());
  if (!browser) {
    console.error('The browser tests need a browser: install Chrome, Edge or Chromium, or name one in CHROMIUM_PATH.');
    process.exit(1);
  }
  // The package's default arguments enable GPU emulation, which freezes pages for seconds.
  return { ...browser, args: ['--no-sandbox', '--disable-gpu'] };
}

async function packagedBrowser(): Promise<Browser | undefined> {
  if (process.platform !== 'linux' || process.arch !== 'x64') return undefined;
  const browser = { executablePath: await packagedChromium.executablePath() };
  if (starts(browser)) return browser;
  // The package brings the libraries that a bare system lacks, but unpacks them on some cloud hosts only.
  const archive = new URL('../bin/al2023.tar.br', import.meta.resolve('@sparticuz/chromium'));
  const libraries = join(await inflate(fileURLToPath(archive)), 'lib');
  // A given env replaces the whole environment of the child process, hence the copy of
  // process.env.
  const withLibraries = { ...browser, env: { ...process.env, LD_LIBRARY_PATH: libraries } };
  return starts(withLibraries) ? withLibraries : undefined;
}

function installedBrowser(): Browser | undefined {
  // The first path that exists wins, without a trial start.
  const executablePath = [playwrightChromium.executablePath(), ...usualPlaces].find((path) => existsSync(path));
  return executablePath ? { executablePath } : undefined;
}

/**
 * A file that is missing or cannot run gives the status null instead of throwing, so it counts as
 * not starting.
 */
const starts = ({ executablePath, env }: Browser) => spawnSync(executablePath, ['--version'], { env }).status === 0;
