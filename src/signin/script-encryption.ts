/** What pages served over plain http need in place of the browser's own encryption: one part, loaded only there. */
export { gcm } from '@noble/ciphers/aes.js';
export { sha1 } from '@noble/hashes/legacy.js';
export { pbkdf2Async } from '@noble/hashes/pbkdf2.js';
export { sha256 } from '@noble/hashes/sha2.js';
