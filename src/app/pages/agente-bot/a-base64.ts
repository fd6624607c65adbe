/** The file's bytes as they travel inside a JSON body. */
export function aBase64(archivo: Blob, ilegible = 'No se pudo leer el archivo'): Promise<string> {
  return new Promise((resolve, reject) => {
    const lector = new FileReader();
    lector.onload = () => {
      const texto = lector.result as string;
      resolve(texto.includes(',') ? texto.slice(texto.indexOf(',') + 1) : '');
    };
    lector.onerror = () => {
      reject(new Error(ilegible));
    };
    lector.readAsDataURL(archivo);
  });
}
