// Where this installation's servers and services are; the names stand in src/service/settings.ts.
window.appSettings = {}
