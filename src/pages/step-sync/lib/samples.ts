/*
 * Gives the step page two queries to open with: none, and a task with its target.
 */
import type { Samples } from '@tests/walk/pages'

export const samples: Samples = {
  'pages/step-sync/index': ['', 'task_id=36&target_steps=10000'],
}
