export const SIZE_REFUSED = { consentMissing: 40101, outOfRange: 40102, feedbackLimit: 40103 } as const
