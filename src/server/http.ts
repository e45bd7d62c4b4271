// Node's HTTP. An `import` of it also loads the WebSocket client among its exports: 40 ms at every start for nothing.
export const { createServer, request: openRequest } = process.getBuiltinModule('node:http');
