/*
 * Supplies the options for a client's type, relationship and status; relationships are built here,
 * pairing each row's Code with its CurrentStatus.
 */
import { getCodeList } from '../data/code-lists';
import { described, toOptions } from '../fields/choice-field';
import { readStatuses } from '../records/statuses';

/** What the codes of a client stand for. */

export const getClientTypes = described('GetClientType');

export const getClientRelationships = async () =>
  toOptions((await getCodeList('GetClientRelationship')).map(row => [row.Code, row.CurrentStatus]));

export const getStatuses = () => readStatuses('A', 'D', 'I');
