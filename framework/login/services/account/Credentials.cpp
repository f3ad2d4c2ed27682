/*
 * Makes up user ids and security tokens, and keeps named secrets as one encrypted file each below
 * the persistent data folder. `Save` draws a nonce, encrypts, and writes nonce, ciphertext and tag
 * in one go; `Load` cuts the file apart again and lets the tag decide whether it is intact. Both
 * end in `Crypt`, which derives the key anew from the secret's name and the device's identity, so
 * the key itself isn't stored.
 */
#include "framework/login/services/account/Credentials.h"

#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/time/SharedTimeUtils.h"
#include "framework/core/utils/RandomUtils.h"

#include "engine/base/Exception.h"
#include "engine/base/Files.h"
#include "platform/SystemInfo.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <openssl/sha.h>

#include <fstream>
#include <random>

namespace Brindle::Login {
namespace {

// A file is the nonce, the encrypted secret and the tag.
constexpr int kNonceSize = 12;
constexpr int kTagSize = 16;

std::filesystem::path FileOf(const std::string& name) {
    return std::filesystem::path(PathsManager::AppPersistentDataPath()) / "Keystone/Credentials" / name;
}

unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

/// Encrypts or decrypts `text` in place; the tag is made or checked. Each name has its own key.
bool Crypt(bool isEncrypting, const std::string& name, std::string nonce, std::string& text, std::string& tag) {
    std::string machine;
    // Reads up to the first white space, so the file's line end stays out of the key. If the file
    // can't be opened, `machine` is empty; a change of it later gives another key, and older
    // secrets no longer decrypt.
    std::ifstream("/etc/machine-id") >> machine;
    // The line breaks keep the parts apart: without them "a" with "bc" and "ab" with "c" would
    // give one key.
    std::string identity = name + '\n' + machine + '\n' + DeviceIdentifier();
    unsigned char key[SHA256_DIGEST_LENGTH];
    SHA256(Bytes(identity), identity.size(), key);

    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> owner(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    EVP_CIPHER_CTX* cipher = owner.get();
    int size = 0;
    // The order is GCM's: for decryption the tag must be set before the final call, which checks
    // it, while for encryption it exists only after that call. On a failed check `text` already
    // holds unverified output, so a caller has to drop it, as `Decrypt` does.
    return cipher && EVP_CipherInit_ex(cipher, EVP_aes_256_gcm(), nullptr, key, Bytes(nonce), isEncrypting) == 1 &&
           EVP_CipherUpdate(cipher, Bytes(text), &size, Bytes(text), static_cast<int>(text.size())) == 1 &&
           (isEncrypting || EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_SET_TAG, kTagSize, tag.data()) == 1) &&
           EVP_CipherFinal_ex(cipher, Bytes(text) + size, &size) == 1 &&
           (!isEncrypting || EVP_CIPHER_CTX_ctrl(cipher, EVP_CTRL_GCM_GET_TAG, kTagSize, tag.data()) == 1);
}

std::optional<std::string> Decrypt(const std::string& name, const std::string& file) {
    // Shorter input would wrap the unsigned subtraction below. Exactly 28 bytes are valid and hold
    // an empty secret; 40 bytes are 12 of nonce, 12 of secret and 16 of tag.
    if (file.size() < kNonceSize + kTagSize)
        return std::nullopt;
    std::string secret = file.substr(kNonceSize, file.size() - kNonceSize - kTagSize);
    std::string tag = file.substr(file.size() - kTagSize);
    return Crypt(false, name, file.substr(0, kNonceSize), secret, tag) ? std::optional(secret) : std::nullopt;
}

} // namespace

// A timestamp of 1 gives ids from 2147483648 to 4294967295, and those of second 2 start right
// after, so ids of a later second are larger.
std::uint64_t CredentialsUtils::GenerateUserId() {
    const auto seconds = static_cast<std::uint64_t>(Time::SharedTimeUtils::Timestamp());
    // Not from the shared generator: a game may seed that with the time, and two players would get one id.
    return seconds << 31 | (std::random_device()() & 0x7FFFFFFF);
}

std::string CredentialsUtils::GenerateSecurityToken() { return RandomUtils::GetUuid(); }

std::optional<std::string> CredentialStore::Load(const std::string& name) {
    std::error_code error;
    // Tells a missing file from one that can't be reached. A dangling link counts as present and
    // goes on to the read, so it isn't taken for a secret that was never saved.
    if (std::filesystem::symlink_status(FileOf(name), error).type() == std::filesystem::file_type::not_found)
        return std::nullopt;
    const auto file = ReadWholeFile(FileOf(name));
    if (!file)
        throw IoException(FileOf(name).string() + " can't be read.");
    if (auto secret = Decrypt(name, *file))
        return secret;
    // Frees the name, so the next `Load` finds nothing and a new secret can be saved under it.
    FileUtils::MoveAside(FileOf(name));
    Log::e("CredentialStore", FileOf(name).string() + " is damaged or another device's, and was moved aside.");
    return std::nullopt;
}

void CredentialStore::Save(const std::string& name, const std::string& secret) {
    // `Crypt` works in place, hence the copy of the secret. The tag needs its full size
    // beforehand, as OpenSSL writes into it.
    std::string nonce(kNonceSize, '\0'), text = secret, tag(kTagSize, '\0');
    // The key for a name is the same at every save, and GCM must not see one nonce twice under one
    // key, so each save draws its own.
    if (RAND_bytes(Bytes(nonce), kNonceSize) != 1 || !Crypt(true, name, nonce, text, tag))
        throw IoException(name + " can't be encrypted.");
    WriteWholeFile(FileOf(name), nonce + text + tag);
}

void CredentialStore::Remove(const std::string& name) {
    std::error_code error;
    // A file that doesn't exist sets no error, so removing a missing secret succeeds.
    if (std::filesystem::remove(FileOf(name), error); error)
        throw IoException(FileOf(name).string() + " can't be removed.");
}

} // namespace Brindle::Login
