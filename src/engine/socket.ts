/*
 * Wraps a browser WebSocket so that its owner hears opening, data, closing and errors as events of
 * one emitter. `connect` drops the former socket and ties handlers to the new one. Each handler
 * compares its socket with the current one first, which is how a replaced socket falls silent.
 */
import { Emitter } from './events.ts';

export const SocketEvent = { OPEN: 'open', DATA: 'data', CLOSE: 'close', ERROR: 'error' } as const;

/** How sockets are made; tests put their own here. */
export const socketDevice: { open: ((url: string) => WebSocket) | undefined } = {
  open: typeof WebSocket === 'undefined' ? undefined : url => new WebSocket(url),
};

/** One binary connection. After its own `close` nothing arrives, and after an error no close event follows. */
export class WebSocketLink extends Emitter {
  #socket: WebSocket | undefined;

  static isSupported(): boolean {
    return Boolean(socketDevice.open);
  }

  get isOpen(): boolean {
    return this.#socket?.readyState === 1;
  }

  connect(url: string): void {
    this.close();
    let socket: WebSocket;
    try {
      socket = socketDevice.open!(url);
    } catch (error) {
      // Where the device has no sockets, calling the undefined `open` throws and ends here too.
      this.emit(SocketEvent.ERROR, error);
      return;
    }
    this.#socket = socket;
    socket.binaryType = 'arraybuffer';
    const pass = (type: string, last: boolean) => (event: Event) => {
      if (this.#socket !== socket) return;
      // Forgotten before the event goes out, so a listener can connect again from within it.
      if (last) this.#socket = undefined;
      this.emit(type, event);
    };
    socket.onopen = pass(SocketEvent.OPEN, false);
    socket.onclose = pass(SocketEvent.CLOSE, true);
    socket.onerror = pass(SocketEvent.ERROR, true);
    socket.onmessage = ({ data }) => {
      if (this.#socket === socket) this.emit(SocketEvent.DATA, new Uint8Array(data as ArrayBuffer));
    };
  }

  send(bytes: Uint8Array): void {
    // Without a socket the bytes are dropped.
    this.#socket?.send(bytes as Uint8Array<ArrayBuffer>);
  }

  close(): void {
    const socket = this.#socket;
    this.#socket = undefined;
    socket?.close();
  }
}
