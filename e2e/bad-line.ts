import { createServer, request } from 'node:http';
import type { IncomingMessage, Server } from 'node:http';
import { connect } from 'node:net';
import type { AddressInfo, Socket } from 'node:net';
import { test as base } from './fixtures.ts';

/**
 * A proxy between the browser and the servers. A browser sends a write again by itself when its connection closes without
 * a response, which `stubApi` cannot show, because its failures never reach the network.
 */
class BadLine {
  /** The methods and paths of the writes that have arrived. */
  readonly writes: string[] = [];
  private isGoingDead = false;
  private readonly dead: Socket[] = [];
  private readonly server: Server = createServer({ keepAliveTimeout: 60_000 }, (call, response) => {
    const { host, pathname, search } = new URL(call.url!);
    const [hostname, port] = host.split(':');
    const isWrite = !['GET', 'HEAD', 'OPTIONS'].includes(call.method!);
    if (isWrite) this.writes.push(`${call.method} ${pathname}`);
    const { method, headers } = call;
    const forwarded = request(
      { hostname, port, path: pathname + search, method, headers },
      (answer: IncomingMessage) => {
        if (isWrite && this.isGoingDead) {
          this.isGoingDead = false;
          this.dead.push(call.socket);
          return;
        }
        response.writeHead(answer.statusCode!, answer.headers);
        answer.pipe(response);
      },
    );
    forwarded.on('error', () => call.socket.destroy());
    call.pipe(forwarded);
  });

  async open(): Promise<string> {
    // The test's own calls come this way, and do not matter.
    this.server.on('connect', ({ url }, socket) => {
      const [hostname, port] = url!.split(':');
      const target = connect(Number(port), hostname, () => socket.write('HTTP/1.1 200 OK\r\n\r\n'));
      target.pipe(socket).pipe(target);
    });
    await new Promise<void>((resolve) => this.server.listen(0, resolve));
    return `http://localhost:${(this.server.address() as AddressInfo).port}`;
  }

  /** The next write is carried out, but its response does not come. */
  goDead(): void {
    this.isGoingDead = true;
  }

  /** Whether a write was carried out whose response does not come. */
  get isDead(): boolean {
    return this.dead.length > 0;
  }

  /** Closes the connection on which a response is missing, as happens when a phone is back on line. */
  comeBack(): void {
    for (const socket of this.dead) socket.destroy();
  }

  close(): void {
    this.server.closeAllConnections();
    this.server.close();
  }
}

export const test = base.extend<{ line: BadLine; lineAddress: string }>({
  // eslint-disable-next-line no-empty-pattern
  line: async ({}, use) => {
    const line = new BadLine();
    await use(line);
    line.close();
  },
  lineAddress: async ({ line }, use) => use(await line.open()),
  proxy: ({ lineAddress }, use) => use({ server: lineAddress }),
});
