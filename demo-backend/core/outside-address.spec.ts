import { isOutside } from './outside-address';

it.each(['https://api.marovia.example/contratos?id=1', 'http://8.8.8.8/', 'https://[2606:4700::1111]/'])('%s may be asked', (address) => {
  expect(isOutside(address)).toBe(true);
});

it.each([
  ...[
    'http://169.254.169.254/latest/meta-data',
    'http://0.0.0.0/',
    'http://127.1/',
    'http://2130706433/',
    'http://0x7f.0.0.1/',
    'http://0177.0.0.1/',
  ],
  ...[
    'http://10.1.2.3/',
    'http://172.31.0.1/',
    'http://192.168.1.4/x',
    'http://100.64.0.1/',
    'http://[::1]/',
    'http://[::ffff:127.0.0.1]/',
  ],
  ...[
    'http://[fd00::1]/',
    'http://[fe80::1]/',
    'http://[2002:7f00:1::]/',
    'http://localhost:8080/',
    'http://LOCALHOST./',
    'http://api.localhost/',
  ],
  ...[
    'http://base-de-datos/',
    'http://metadata.google.internal/',
    'https://ana:clave@marovia.example/',
    'ftp://marovia.example/',
    'marovia.example',
    '',
  ],
])('%s may not', (address) => {
  expect(isOutside(address)).toBe(false);
});
