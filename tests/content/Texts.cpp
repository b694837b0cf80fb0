// The files that translators edit.
#include "content/texts/Texts.h"
#include "content/interface/Panel.h"
#include "engine/core/Letters.h"
#include "engine/ui/Canvas.h"
#include "game/language/LanguageInfo.h"
#include "game/language/LanguageManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <set>

using namespace content;
using game::Language, game::LanguageInfo, game::LanguageManager;

// Each fault is a failure of its own, so one run lists them all for every language.
TEST(Texts, AreWholeInAllLanguages) {
    const TextFile& english = TextFile::Of(Language::EN);
    for (const Language language : LanguageInfo::AllCodes())
        for (const std::string& fault : TextFile::Of(language).Faults(english))
            ADD_FAILURE() << LanguageInfo::TextCode(language) << ".txt: " << fault;
}

/// A name may stay as it is. A longer text without one letter of the language's own was never translated.
TEST(Texts, AreWrittenInTheirOwnScript) {
    constexpr int LongestName = 8;
    for (const Language language : LanguageInfo::AllCodes()) {
        if (LanguageInfo::UsesLatinScript(language)) continue;
        const TextFile& texts = TextFile::Of(language);
        for (const std::string_view key : texts.KeysBelow("")) {
            // The path serves only to turn UTF-8 into UTF-16, so that letters are looked at
            // instead of single bytes.
            const std::u16string text = std::filesystem::path(texts.Find(key)).u16string();
            const auto isNative = [=](char16_t letter) { return LanguageInfo::IsNativeScript(language, letter); };
            // Only letters count towards the length: eight may stay without a native one, nine may
            // not. A single native letter is enough to pass.
            if (std::ranges::count_if(text, engine::IsLetter) > LongestName && std::ranges::none_of(text, isNative))
                ADD_FAILURE() << LanguageInfo::TextCode(language) << ".txt: still English: " << key;
        }
    }
}

TEST(Texts, FaultsInFilesAreFound) {
    const TextFile english("a = One\nb = <b>Two</b>\nc = Three\nd = Four\n");
    // The blank line is no fault. "d =" makes two, as a line without a text and as a missing key.
    // Of the two lines for a, the first stays in force.
    const TextFile german("a = Eins\nb = <b>Zwei<b>\n\nnonsense\nd =\n= x\ne = Neu\na = Nochmal");
    EXPECT_EQ(german.Find("a"), "Eins");
    std::set<std::string> found;
    // A set, so neither the order of the faults nor a repeated one matters.
    for (const std::string& fault : german.Faults(english)) found.insert(fault);
    EXPECT_EQ(found, (std::set<std::string>{
                         "no \"key = text\": nonsense", "no \"key = text\": d =", "no \"key = text\": = x", "twice: a",
                         "other tags than in English: b", "unknown: e", "missing: c", "missing: d"}));
}

TEST(Texts, OneLabelShowsItselfInAllLanguages) {
    const Panel screen = Panel::Screen("Screen", 0);
    const engine::Ref<engine::Text> label = screen.Text("Label", {}, Say("subtitle/people/struggle/3"), type::Label);
    std::set<std::string> shown;
    // The label is made once, before the loop; saving a language must change its words without
    // anyone setting them again.
    for (const Language language : LanguageInfo::AllCodes()) {
        LanguageManager::SaveLanguage(language);
        shown.insert(label->Get());
        EXPECT_EQ(label->Get(), TextFile::Of(language).Find("subtitle/people/struggle/3"));
    }
    // Two languages with the same words would make the set smaller, so this needs a text that
    // differs in each of them.
    EXPECT_EQ(shown.size(), LanguageInfo::AllCodes().size());
    // The language outlives this test, so it is put back for those that follow.
    LanguageManager::SaveLanguage(Language::EN);
    DestroyNow(screen.Object());
}
