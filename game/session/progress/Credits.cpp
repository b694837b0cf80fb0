/*
 * Guards a balance in two places. In memory it lies XORed with a random mask, beside a check word
 * that ties the two together. In the preferences it is a mixed value with a random nonce and an
 * HMAC tag over both, and it is accepted only if all three are there and the tag fits. The key of
 * the tag comes from a settings file.
 */
#include "game/session/progress/Credits.h"

#include "engine/core/Log.h"
#include "engine/platform/Crypto.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"

#include <algorithm>
#include <cstring>

namespace game {

namespace {

// Changing one of these makes all stored credits worthless.
constexpr uint32_t StoredMix = 0x2D5A'93E7;
constexpr uint32_t MemoryCheck = 0xA7C3'5B19, MemoryFactor = 0x9E37'79B1;

constexpr const char *ValueKey = "Credits_Value_v1", *NonceKey = "Credits_Nonce_v1", *TagKey = "Credits_Tag_v1";

uint32_t RandomInt32() {
    uint32_t number;
    std::memcpy(&number, Crypto::RandomBytes(sizeof number).data(), sizeof number);
    return number;
}

/// Empty, with an error in the log, when the setting is missing.
std::string SealingKey() {
    const std::filesystem::path file = Files::Root() / "settings/credits.key";
    std::string key = Files::Read(file).value_or("");
    // For a text of nothing but blanks the search gives npos, and npos + 1 is 0, so all of it is
    // erased and the key counts as missing.
    key.erase(key.find_last_not_of(" \r\n") + 1);
    if (key.empty()) Log::Error("credits are neither read nor stored without their key in ", file.string());
    return key;
}

std::string CreditsTag(const std::string& key, int value, int nonce) {
    // The bar keeps the numbers apart: without it, 1 with 23 and 12 with 3 would both be signed as
    // 123.
    return Crypto::ToBase64(Crypto::HmacSha256(key, Concat(value, '|', nonce)));
}

}  // namespace

void MaskedCredits::EncodeCredits(int balance) {
    const uint32_t plain = uint32_t(std::max(balance, 0));
    creditsMask = RandomInt32();
    maskedCredits = plain ^ creditsMask;
    // Decoding XORs the mask and the product out again, which leaves MemoryCheck if the three
    // words still belong together. The product may wrap, as it is unsigned.
    creditsCheck = creditsMask ^ MemoryCheck ^ (plain * MemoryFactor);
}

std::optional<int> MaskedCredits::DecodeCredits() const {
    const uint32_t plain = maskedCredits ^ creditsMask;
    if (int(plain) < 0 || (creditsMask ^ creditsCheck ^ (plain * MemoryFactor)) != MemoryCheck) return {};
    return int(plain);
}

int StoredCredits::Load() {
    // 0 keys mean a new player and 3 a whole record; with 1 or 2 the record is broken and ends as
    // 0.
    const int keys = Preferences::Has(ValueKey) + Preferences::Has(NonceKey) + Preferences::Has(TagKey);
    if (keys == 0) return StartingBalance;
    const std::string key = SealingKey();
    // Save does nothing without the key either, so the stored record stays for a run that has it.
    if (key.empty()) return 0;

    const int value = Preferences::Int(ValueKey), nonce = Preferences::Int(NonceKey);
    // Undoes Save: XOR with the same nonce and the same mix gives back the balance.
    const int balance = int(uint32_t(value ^ nonce) ^ StoredMix);
    if (keys == 3 && balance >= 0 && Crypto::AreEqual(CreditsTag(key, value, nonce), Preferences::Text(TagKey)))
        return balance;
    Log::Warning("the stored credits were changed from outside; they are 0 now");
    return 0;
}

void StoredCredits::Save(int balance) {
    const std::string key = SealingKey();
    if (key.empty()) return;
    const uint32_t nonce = RandomInt32();
    const int value = int(uint32_t(balance) ^ nonce ^ StoredMix);
    Preferences::Set(ValueKey, value);
    Preferences::Set(NonceKey, int(nonce));
    Preferences::Set(TagKey, CreditsTag(key, value, int(nonce)));
    Preferences::Flush();
}

}  // namespace game
