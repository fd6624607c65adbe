/**
 * Lists emojis in titled groups, each written as a block of text that is trimmed, so its outer
 * line breaks give no empty entries, and then split at whitespace.
 */
const caracteres = (texto: string): string[] => texto.trim().split(/\s+/);

/**
 * Neighbours need whitespace between them, or they become one entry.
 */
export const EMOJIS: readonly { titulo: string; emojis: readonly string[] }[] = [
  {
    titulo: 'Caras y emociones',
    emojis: caracteres(`
      😀 😃 😄 😁 😆 😅 😂 🤣 🙂 🙃 😉 😊 😇 🥰 😍 🤩 😘 😋 😛 😜 🤪 🤗 🤭 🤫 🤔
      🤐 😐 😑 😶 😏 😒 🙄 😬 😌 😔 😪 😴 😷 🤒 🤕 😵 🥳 😎 🤓 😕 😟 😢 😭 😡`),
  },
  {
    titulo: 'Gestos y personas',
    emojis: caracteres(`
      👋 🤚 ✋ 🖐️ 👌 ✌️ 🤞 🤟 🤙 👈 👉 👆 👇 ☝️ 👍 👎 ✊
      👊 👏 🙌 👐 🤲 🤝 🙏 💪 👀 🙋 🙆 🤷 🤦 👮 👷 💂`),
  },
  {
    titulo: 'Corazones y símbolos',
    emojis: caracteres(`
      ❤️ 🧡 💛 💚 💙 💜 🖤 🤍 💔 💕 💯 ✅ ☑️ ✔️ ❌ ❗
      ❓ ⚠️ 🚫 ⛔ 🔴 🟡 🟢 🔵 ⭐ 🌟 ✨ 🔥 🎉 ➕ ➡️`),
  },
  {
    titulo: 'Negocio y objetos',
    emojis: caracteres(`
      📞 📱 ☎️ 💬 📧 📩 📎 📌 📍 📅 🗓️ ⏰ ⏳ 📝 📄 📋 📁 📊
      📈 💰 💳 🧾 🔑 🔒 🔓 🏢 🏠 🚗 🚓 🚨 📷 🎥 💡 🛡️ 📦`),
  },
];
