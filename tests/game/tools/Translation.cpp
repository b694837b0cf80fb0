/*
 * Checks the tables and texts behind translation: which letters belong to a language, what a model
 * is told, and what a fresh preset holds. The cases share no state, and the first two go through
 * all the language codes, so a newly added language is tested as well.
 */
#include "game/language/LanguageInfo.h"
#include "game/tools/translation/TranslatorPreset.h"
#include "game/tools/translation/TranslatorPrompt.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

using namespace game;

TEST(Translation, KnowsTheLettersInWhichALanguageWritesItself) {
    for (const Language language : LanguageInfo::AllCodes()) {
        const std::u16string name = std::filesystem::path(LanguageInfo::ToNativeName(language)).u16string();
        const auto isNative = [=](char16_t letter) { return LanguageInfo::IsNativeScript(language, letter); };
        // A language's own name serves as the sample of its script; spaces and brackets are let
        // through because names may carry a region.
        EXPECT_TRUE(std::ranges::all_of(name, [&](char16_t c) {
            return isNative(c) || c == ' ' || c == '(' || c == ')';
        })) << LanguageInfo::ToLanguageNameWithCode(language);
        // The letter a stands for the whole Latin alphabet here, so both functions have to agree
        // for each language.
        EXPECT_EQ(isNative(u'a'), LanguageInfo::UsesLatinScript(language));
        EXPECT_FALSE(isNative(u'\0') || isNative(u'!'));
    }
}

TEST(Translation, TellsAModelWhatItShallWrite) {
    // Each placeholder is replaced, not just the first. A blank instruction counts as none and
    // gives the default text, while a blank prompt or extra stays empty.
    const struct {
        std::string Told, Expected;
    } cases[] = {
        {TranslatorPrompt::Instruction("[language], [language]!", Language::PT_BR),
         "Brazilian Portuguese, Brazilian Portuguese!"},
        {TranslatorPrompt::Instruction(" \n", Language::JA), TranslatorPrompt::Instruction("", Language::JA)},
        {TranslatorPrompt::Resolve("", Language::JA), ""},
        {TranslatorPrompt::Extra("  "), ""},
    };
    for (const auto& c : cases) EXPECT_EQ(c.Told, c.Expected);
    for (const Language language : LanguageInfo::AllCodes())
        for (const std::string& told :
             {TranslatorPrompt::Instruction("", language), TranslatorPrompt::Retry("", language)}) {
            // A bracket that is left over would mean a placeholder that nobody filled in.
            EXPECT_EQ(told.find('['), told.npos) << told;
            EXPECT_NE(told.find(LanguageInfo::ToLanguageName(language)), told.npos) << told;
        }
}

TEST(Translation, PresetsCarryNoKey) {
    for (const auto type : {TranslatorProvider::GoogleCloud, TranslatorProvider::Claude}) {
        TranslatorPreset preset = TranslatorPreset::Default(type);
        EXPECT_EQ(preset.ApiKey, "");
        // A model is named exactly when the provider is a language model.
        EXPECT_EQ(preset.IsLLM(), !preset.Model.empty());
        // A name of nothing but spaces counts as missing, so the label falls back to the
        // provider's default.
        preset.Name = " ";
        EXPECT_EQ(preset.Label(), TranslatorPreset::DefaultName(type));
    }
}
