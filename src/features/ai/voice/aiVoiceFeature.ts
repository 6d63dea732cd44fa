/** Whether spoken adverts are offered, and how long their texts may be. */
export const AI_VOICE_FEATURE = Object.freeze({ enabled: true, maxChars: 1000, minChars: 5 });
