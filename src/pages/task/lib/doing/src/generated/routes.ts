export const packedRoutes = 'H4sIAAAAAAACA4uOBQApu0wNAgAAAA=='
