#include "engine/store/Secrets.h"

#include "engine/base/Log.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"

#include <sodium.h>

#include <optional>

namespace {

constexpr std::string_view Mark = "sealed:";
constexpr auto CredentialKey = "DeviceCredentialsLoginHash";

const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string ToBase64(std::string_view bytes) {
    std::string text(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), Bytes(bytes), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
    text.pop_back(); // the terminating null
    return text;
}

// Empty if it isn't valid base64.
std::string FromBase64(std::string_view text) {
    std::string bytes(text.size(), '\0');
    size_t length = 0;
    const int status = sodium_base642bin(Bytes(bytes), bytes.size(), text.data(), text.size(), nullptr,
                                         &length, nullptr, sodium_base64_VARIANT_ORIGINAL);
    if (status < 0) return "";
    bytes.resize(length);
    return bytes;
}

std::string RandomBytes(size_t count) {
    std::string bytes(count, '\0');
    randombytes_buf(bytes.data(), count);
    return bytes;
}

// This device's key.
std::string LoadOrCreateKey() {
    if (sodium_init() < 0) throw std::runtime_error("The system can't provide random numbers for keys");
    const std::filesystem::path file = Files::DataFolder() / "Key";
    if (std::filesystem::exists(file)) {
        const std::string key = FromBase64(Files::Read(file));
        if (key.size() == crypto_secretbox_KEYBYTES) return key;
    }
    const std::string newKey = RandomBytes(crypto_secretbox_KEYBYTES);
    Files::Write(file, ToBase64(newKey));
    return newKey;
}

// Nothing if the bytes are damaged or were sealed with another key.
std::optional<std::string> Decrypt(std::string_view bytes, const std::string& key) {
    if (bytes.size() < crypto_secretbox_NONCEBYTES + crypto_secretbox_MACBYTES) return std::nullopt;
    const std::string_view nonce = bytes.substr(0, crypto_secretbox_NONCEBYTES);
    const std::string_view box = bytes.substr(crypto_secretbox_NONCEBYTES);
    std::string text(box.size() - crypto_secretbox_MACBYTES, '\0');
    const int status =
        crypto_secretbox_open_easy(Bytes(text), Bytes(box), box.size(), Bytes(nonce), Bytes(key));
    if (status < 0) return std::nullopt;
    return text;
}

} // namespace

std::string Secrets::Seal(std::string_view text) {
    const std::string key = LoadOrCreateKey();
    const std::string nonce = RandomBytes(crypto_secretbox_NONCEBYTES);
    std::string box(crypto_secretbox_MACBYTES + text.size(), '\0');
    crypto_secretbox_easy(Bytes(box), Bytes(text), text.size(), Bytes(nonce), Bytes(key));
    return std::string(Mark) + ToBase64(nonce + box);
}

std::string Secrets::Open(std::string_view stored) {
    // Old files may still contain credentials that were never sealed.
    if (!stored.starts_with(Mark)) return std::string(stored);
    try {
        const std::string key = LoadOrCreateKey();
        const std::string bytes = FromBase64(stored.substr(Mark.size()));
        if (const auto text = Decrypt(bytes, key)) return *text;
        Log::Warning("A stored credential cannot be opened with this device's key");
    } catch (const std::exception& error) {
        Log::Warning("A stored credential cannot be read: {}", error.what());
    }
    return "";
}

std::string Secrets::Fingerprint(std::string_view text) {
    std::string hash(crypto_generichash_BYTES_MIN, '\0');
    crypto_generichash(Bytes(hash), hash.size(), Bytes(text), text.size(), nullptr, 0);
    return ToBase64(hash);
}

Task<std::string> Secrets::ReadCredential() { co_return Open(Preferences::Get(CredentialKey, "")); }

Task<> Secrets::WriteCredential(std::string text) {
    try {
        Preferences::Set(CredentialKey, Seal(text));
        Preferences::Save();
    } catch (const std::exception& error) {
        Log::Warning("The credential cannot be stored: {}", error.what());
    }
    co_return;
}

Task<> Secrets::ClearCredential() {
    Preferences::Delete(CredentialKey);
    Preferences::Save();
    co_return;
}
