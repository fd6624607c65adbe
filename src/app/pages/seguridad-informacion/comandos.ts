const SERVIDOR = 'mongodb://USUARIO:CLAVE@127.0.0.1:27017';

/* What the systems staff run on the database server. No real credential ever stands here. */

export const COPIA_AHORA = `# En el servidor de base de datos, como root
/usr/local/bin/mongobackup_all.sh

# También se puede correr directamente, con cualquier destino
mongodump --uri="${SERVIDOR}/?authSource=admin" \\
          --out="/var/backups/mongodb/manual_$(date +%Y-%m-%d_%H-%M)"`;

/**
 * It reads the folder above the database's own, out of which the tool would restore nothing, and takes just this one
 * database, or it would put every other one back over the live one.
 */
export const RESTAURAR = `# 1. Elegir la copia sana (la lista está en Sistemas → Validación de Backups)
ls -la /var/backups/mongodb/

# 2. Restaurarla con OTRO nombre de base, nunca sobre producción
mongorestore --uri="${SERVIDOR}/?authSource=admin" \\
             --nsInclude="db_marovia.*" \\
             --nsFrom="db_marovia.*" --nsTo="db_restauracion.*" \\
             --drop /var/backups/mongodb/all_dbs_FECHA

# 3. Comprobar que llegó completa: colecciones y conteo de cada una
mongosh "${SERVIDOR}/db_restauracion?authSource=admin" \\
        --quiet --eval 'db.getCollectionNames().forEach((c) => print(c, db.getCollection(c).countDocuments()))'

# 4. Solo si los conteos coinciden: apuntar la aplicación a la base nueva
#    (variable MONGO_URI del backend) y reiniciar el servicio`;

export const TRAER_DE_LA_NUBE = `# Ver qué guarda la cuenta de respaldo
rclone ls gdrive:/server/backups | tail -40

# Descargar una fecha al servidor
rclone copy gdrive:/server/backups/all_dbs_FECHA /var/backups/mongodb/all_dbs_FECHA -P`;
