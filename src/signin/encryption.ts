import { loadPart } from '../shell/load-part';

/** The text was sealed under another password. A damaged text is another error: nobody typed that wrong. */
export class WrongPassword extends Error {}

/** A PIN has few digits, so each guess must cost time. Without the browser's own derivation it costs far more. */
export const pinRounds = () => (crypto.subtle ? 310_000 : 50_000);

/** A stored text must not be able to keep the phone busy for minutes. */
const mostRounds = 1_000_000;

/** Version and method, which every sealed text begins with. */
const form = '1.PBKDF2-SHA256+AES-256-GCM';

type Bytes = Uint8Array<ArrayBuffer>;

interface Cipher {
  encrypt(iv: Bytes, data: Bytes): Promise<Uint8Array>;
  decrypt(iv: Bytes, data: Bytes): Promise<Uint8Array>;
}

async function deriveInBrowser(password: Bytes, salt: Bytes, iterations: number): Promise<Cipher> {
  const { subtle } = crypto;
  const secret = await subtle.importKey('raw', password, 'PBKDF2', false, ['deriveKey']);
  const derivation = { name: 'PBKDF2', hash: 'SHA-256', salt, iterations };
  const method = { name: 'AES-GCM', length: 256 };
  const key = await subtle.deriveKey(derivation, secret, method, false, ['encrypt', 'decrypt']);
  return {
    encrypt: async (iv, data) => new Uint8Array(await subtle.encrypt({ name: 'AES-GCM', iv }, key, data)),
    decrypt: async (iv, data) => new Uint8Array(await subtle.decrypt({ name: 'AES-GCM', iv }, key, data)),
  };
}

/** The same for pages served over plain http, where browsers offer no encryption. */
async function deriveInScript(password: Bytes, salt: Bytes, rounds: number): Promise<Cipher> {
  const { pbkdf2Async, sha256, gcm } = await loadPart(() => import('./script-encryption'));
  const key = await pbkdf2Async(sha256, password, salt, { c: rounds, dkLen: 32 });
  return {
    encrypt: async (iv, data) => gcm(key, iv).encrypt(data),
    decrypt: async (iv, data) => gcm(key, iv).decrypt(data),
  };
}

const random = (length: number) => crypto.getRandomValues(new Uint8Array(length));
const encode = (bytes: Uint8Array) => btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''));
const decode = (text: string) => Uint8Array.from(atob(text), character => character.charCodeAt(0));

/** Tells a damaged text from a wrong password, which the encryption can't (FNV-1a). It protects nothing. */
function checksum(text: string): string {
  let sum = 0x811c9dc5;
  for (let i = 0; i < text.length; i++) sum = Math.imul(sum ^ text.charCodeAt(i), 0x01000193);
  return (sum >>> 0).toString(16);
}

/**
 * A password, with the key derived from it. Deriving is slow on purpose, so one lock serves a whole run: all that
 * it seals, and all that was sealed together, needs the one key.
 */
export class Lock {
  private key: { salt: string; rounds: number; cipher: Cipher } | undefined;

  constructor(
    readonly password: string,
    private readonly rounds: number,
  ) {}

  async seal(text: string): Promise<string> {
    this.key ??= await this.derive(encode(random(16)), this.rounds);
    const { salt, rounds, cipher } = this.key;
    const iv = random(12);
    const output = await cipher.encrypt(iv, new TextEncoder().encode(text));
    const sealed = [form, rounds, salt, encode(iv), encode(output)].join('.');
    return `${sealed}.${checksum(sealed)}`;
  }

  async open(sealed: string): Promise<string> {
    const end = sealed.lastIndexOf('.');
    const isWhole = sealed.startsWith(`${form}.`) && checksum(sealed.slice(0, end)) === sealed.slice(end + 1);
    const [count, salt = '', iv = '', output = ''] = sealed.slice(form.length + 1, end).split('.');
    const rounds = Number(count);
    if (!isWhole || !(rounds > 0 && rounds <= mostRounds)) throw new Error('The sealed text is damaged');

    const held = this.key?.salt === salt && this.key.rounds === rounds ? this.key : undefined;
    const key = held ?? (await this.derive(salt, rounds));
    const data = await key.cipher.decrypt(decode(iv), decode(output)).catch(() => {
      throw new WrongPassword();
    });
    // Kept only now: a forged text could name a low count of rounds for all that is sealed after it.
    this.key = key;
    return new TextDecoder().decode(data);
  }

  private async derive(salt: string, rounds: number) {
    const derive = crypto.subtle ? deriveInBrowser : deriveInScript;
    const cipher = await derive(new TextEncoder().encode(this.password), decode(salt), rounds);
    return { salt, rounds, cipher };
  }
}

/** A lock whose password nobody can guess, so that trying it needn't be slow. It must be kept under another lock. */
export const keyLock = (password = encode(random(32))) => new Lock(password, 1);
