/*
 * Drives a WebSocketLink over fake sockets and checks which events it passes on, and in what
 * order. Before each test the device's `open` is replaced by one that records each fake in
 * `sockets`, and whatever the link emits is written into `heard`. Afterwards the former `open` is
 * put back.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { SocketEvent, socketDevice, WebSocketLink } from './socket.ts';

class FakeSocket {
  readyState = 1;
  binaryType = '';
  onopen?: (event: object) => void;
  onclose?: (event: object) => void;
  onerror?: (event: object) => void;
  onmessage?: (event: object) => void;
  closed = false;
  /**
   * Tells of the close at once, inside the call, so a link that still listened while closing its
   * own socket would be heard.
   */
  close(): void {
    this.closed = true;
    this.onclose?.({});
  }
}

const { open } = socketDevice;
let sockets: FakeSocket[];
let link: WebSocketLink;
let heard: string[];

beforeEach(() => {
  sockets = [];
  heard = [];
  socketDevice.open = () => {
    const socket = new FakeSocket();
    sockets.push(socket);
    return socket as unknown as WebSocket;
  };
  link = new WebSocketLink();
  // Data is noted with its bytes, other events by type alone.
  for (const type of Object.values(SocketEvent))
    link.on(type, ({ data }) => heard.push(data instanceof Uint8Array ? `${type} ${data}` : type));
  link.connect('ws://game.example/ws');
});

afterEach(() => {
  socketDevice.open = open;
});

test('tells each message, and how the other side closed', () => {
  const [socket] = sockets;
  expect(socket!.binaryType).toBe('arraybuffer');
  socket!.onopen!({});
  socket!.onmessage!({ data: new Uint8Array([1, 2]).buffer });
  socket!.onclose!({});
  expect(heard).toEqual(['open', 'data 1,2', 'close']);
  expect(link.isOpen).toBe(false);
});

test('an error is the last word, and after its own close nothing arrives', () => {
  sockets[0]!.onerror!({});
  sockets[0]!.onclose!({});
  expect(heard).toEqual(['error']);

  link.connect('ws://game.example/ws');
  link.close();
  expect([heard, sockets[1]!.closed]).toEqual([['error'], true]);

  // The old connection ends late; the new one does not feel it.
  link.connect('ws://game.example/ws');
  // This closes sockets[2], whose onclose runs inside the call and once more below.
  link.connect('ws://game.example/ws');
  sockets[2]!.onclose!({});
  sockets[3]!.onopen!({});
  expect(heard).toEqual(['error', 'open']);
});

test('an address that the browser refuses is an error, not a crash', () => {
  socketDevice.open = () => {
    throw new SyntaxError('bad address');
  };
  link.connect('ws://game example');
  expect(heard).toEqual(['error']);
});
