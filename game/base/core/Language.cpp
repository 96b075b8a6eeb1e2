/*
 * Sets texts, pictures and dropdown options to one of two languages that the scene's fields
 * supply. Describe ties those fields to the members; OnCreate or OnFirstFrame then reads the
 * current language and applies the choice. Nothing here listens for a change of language, so it
 * must be set before these components appear.
 */
#include "game/base/core/Language.h"

#include "engine/scene/Object.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Text.h"
#include "game/tables/text/TextTable.h"

namespace brakken {

namespace {
// There are only two sides: each language other than Chinese gets the English one.
bool IsChinese() {
    return TextTable::CurrentLanguage == ELanguage::Chinese;
}
}  // namespace

void LanguageText::Describe(Fields& f) {
    f("CN", &LanguageText::m_CN);
    f("EN", &LanguageText::m_EN);
    f("FontSizeEn", &LanguageText::m_iFontSizeEn);
}

// Needs a Text on the same object. The font size changes only outside Chinese, so the layout's own
// size is the Chinese one.
void LanguageText::OnCreate() {
    Text& text = *GetObject().GetComponent<Text>();
    const std::string& words = IsChinese() ? m_CN : m_EN;
    if (!IsChinese() && m_iFontSizeEn != 0) text.SetFontSize(static_cast<float>(m_iFontSizeEn));
    // No words hide the whole object, not just its text.
    words.empty() ? GetObject().SetActive(false) : text.SetText(words);
}

void LanguageImage::Describe(Fields& f) {
    f("CNGO", &LanguageImage::m_pCNGO);
    f("ENGO", &LanguageImage::m_pENGO);
}

// Either picture may be absent; the other is still shown or hidden by itself.
void LanguageImage::OnFirstFrame() {
    if (m_pCNGO) m_pCNGO->SetActive(IsChinese());
    if (m_pENGO) m_pENGO->SetActive(!IsChinese());
}

void LanguageDropdown::Describe(Fields& f) {
    f("CNArray", &LanguageDropdown::m_pCNArray);
    f("ENArray", &LanguageDropdown::m_pENArray);
}

void LanguageDropdown::OnFirstFrame() {
    Dropdown& dropdown = *GetObject().GetComponent<Dropdown>();
    const std::vector<std::string>& words = IsChinese() ? m_pCNArray : m_pENArray;
    // Stops at the shorter of the two lists: three words for five options rename the first three
    // and leave the last two as they were.
    for (size_t i = 0; i < words.size() && i < dropdown.Options().size(); ++i) dropdown.RenameOption(i, words[i]);
}

void LanguageFontSizeEn::Describe(Fields& f) {
    f("FontSizeFr", &LanguageFontSizeEn::m_iFontSizeFr);
    f("FontSizeJa", &LanguageFontSizeEn::m_iFontSizeJa);
    f("FontSizeIt", &LanguageFontSizeEn::m_iFontSizeIt);
    f("FontSizeKo", &LanguageFontSizeEn::m_iFontSizeKo);
    f("FontSizeEs", &LanguageFontSizeEn::m_iFontSizeEs);
    f("FontSizeRu", &LanguageFontSizeEn::m_iFontSizeRu);
    f("FontSizeDe", &LanguageFontSizeEn::m_iFontSizeDe);
    f("FontSizePt", &LanguageFontSizeEn::m_iFontSizePt);
    f("FontSizeTr", &LanguageFontSizeEn::m_iFontSizeTr);
    f("FontSizeEn", &LanguageFontSizeEn::m_iFontSizeEn);
}

void RegisterLanguageComponents() {
    RegisterComponent<LanguageText>("LanguageText");
    RegisterComponent<LanguageImage>("LanguageImage");
    RegisterComponent<LanguageDropdown>("LanguageDropdown");
    RegisterComponent<LanguageFontSizeEn>("LanguageFontSizeEn");
}

}  // namespace brakken
