export function A(){ throw new Error('boom at render'); return null }
