import type { Page } from '@playwright/test';
import { globSync, readFileSync } from 'node:fs';

// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Options = Record<string, any>;

interface Call {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: Options;
}

declare global {
  interface Window {
    postToNative(message: string): void;
    androidBridge: { postMessage(message: string): void; onmessage?(event: { data: string }): void };
  }
}

const packages = 'node_modules/@capacitor';

/** Lists each plugin's methods from its Android source, so a call that no phone could serve fails here too. */
function pluginHeaders() {
  return globSync(`${packages}/*/android/src/main/**/*Plugin.{java,kt}`).map((file) => {
    const source = readFileSync(file, 'utf8');
    const names = [...source.matchAll(/@PluginMethod[^{]*?(?:void|fun) (\w+)\(/g)].map(([, name]) => name);
    const promised = [...names, 'checkPermissions', 'requestPermissions'].map((name) => ({ name, rtype: 'promise' }));
    return {
      name: /@CapacitorPlugin\(\s*name = "(\w+)"/.exec(source)?.[1],
      methods: [...promised, { name: 'addListener' }, { name: 'removeListener' }],
    };
  });
}

/**
 * Stands in for Android at the channel through which a web view talks to it. Everything above that channel is real:
 * Capacitor's bridge script, the plugins' scripts and the application.
 */
export class NativeSide {
  token = 'token-1';
  /** Makes a call such as "Share.share" fail with a message. */
  readonly failures = new Map<string, string>();

  private readonly page: Page;
  private readonly calls: Call[] = [];
  private readonly unheard: { event: string; data: object }[] = [];

  constructor(page: Page) {
    this.page = page;
  }

  async install(): Promise<void> {
    await this.page.exposeFunction('postToNative', (message: string) => this.receive(JSON.parse(message)));
    await this.page.addInitScript((PluginHeaders) => {
      window.androidBridge = { postMessage: (message) => window.postToNative(message) };
      Object.assign(window, { Capacitor: { Plugins: {}, PluginHeaders } });
    }, pluginHeaders());
    await this.page.addInitScript({ path: `${packages}/android/capacitor/src/main/assets/native-bridge.js` });
  }

  /** Returns the options of every call to a method such as "Browser.open". */
  callsTo(name: string): Options[] {
    return this.calls.filter((call) => nameOf(call) === name).map(({ options }) => options);
  }

  isSplashShown(): boolean {
    return this.calls.findLast(({ pluginId }) => pluginId === 'SplashScreen')?.methodName !== 'hide';
  }

  pressBack(): Promise<void> {
    return this.emit('backButton', { canGoBack: true });
  }

  renewToken(token: string): Promise<void> {
    this.token = token;
    return this.emit('registration', { value: token });
  }

  tapMessage(data: object): Promise<void> {
    return this.emit('pushNotificationActionPerformed', { actionId: 'tap', notification: { id: '1', data } });
  }

  /** As on a phone, an event that nobody listens to yet waits for the first listener. */
  async emit(event: string, data: object): Promise<void> {
    const listeners = this.calls.filter(
      (call) => call.methodName === 'addListener' && call.options['eventName'] === event,
    );
    if (!listeners.length) this.unheard.push({ event, data });
    for (const listener of listeners) await this.reply(listener, { success: true, save: true, data });
  }

  private async receive(call: Call): Promise<void> {
    this.calls.push(call);
    if (call.methodName === 'addListener') {
      for (const { event, data } of this.unheard.splice(0)) await this.emit(event, data);
      return;
    }
    const name = nameOf(call);
    const message = this.failures.get(name);
    if (message) return this.reply(call, { success: false, error: { message } });
    const data = name === 'Filesystem.writeFile' ? { uri: `file:///cache/${call.options['path']}` } : {};
    await this.reply(call, { success: true, data });
    if (name === 'PushNotifications.register') await this.renewToken(this.token);
  }

  private async reply({ callbackId, pluginId, methodName }: Call, result: object): Promise<void> {
    const data = JSON.stringify({ callbackId, pluginId, methodName, ...result });
    // The page may have closed while a call was under way.
    await this.page.evaluate((data) => window.androidBridge.onmessage?.({ data }), data).catch(() => undefined);
  }
}

const nameOf = ({ pluginId, methodName }: Call) => `${pluginId}.${methodName}`;
