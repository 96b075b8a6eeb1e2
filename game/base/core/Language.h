// Lets what stands in scenes and layouts follow the language: each chooses once, when it first appears.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Ref.h"

#include <string>
#include <vector>

namespace brakken {

class Object;

// Beside a text. One without words in the language is hidden.
class LanguageText : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;

private:
    std::string m_CN, m_EN;
    int m_iFontSizeEn = 0;  // 0: as it is
};

class LanguageImage : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

private:
    Ref<Object> m_pCNGO, m_pENGO;
};

// Beside a dropdown, whose first options it renames.
class LanguageDropdown : public Component {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;

private:
    std::vector<std::string> m_pCNArray, m_pENArray;
};

// Font sizes that scenes note for the other languages.
class LanguageFontSizeEn : public Component {
public:
    static void Describe(Fields& f);

private:
    int m_iFontSizeFr = 0, m_iFontSizeJa = 0, m_iFontSizeIt = 0, m_iFontSizeKo = 0, m_iFontSizeEs = 0,
        m_iFontSizeRu = 0, m_iFontSizeDe = 0, m_iFontSizePt = 0, m_iFontSizeTr = 0, m_iFontSizeEn = 0;
};

void RegisterLanguageComponents();

}  // namespace brakken
