import chromium from '@sparticuz/chromium';

/** A browser that comes with the packages; CHROMIUM_PATH names another one, for machines that it does not serve. */
export async function browserOptions() {
  const executablePath = process.env['CHROMIUM_PATH'] ?? (await chromium.executablePath());
  // The package's own arguments ask for an emulated graphics card, on which pages stand still for seconds.
  return { executablePath, args: ['--no-sandbox', '--disable-gpu'] };
}
