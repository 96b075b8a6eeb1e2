// Of UIManager: one line of news at a time, the dialog, and numbers that rise over the screen.
#include "engine/scene/Templates.h"
#include "engine/text/Format.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Text.h"
#include "engine/ui/Theme.h"
#include "game/base/core/FrameTime.h"
#include "game/player/ui/Dialog.h"
#include "game/player/ui/FlowText.h"
#include "game/player/ui/HudRoom.h"
#include "game/player/ui/UIManager.h"
#include "game/tables/data/Formulas.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace brakken {

namespace {

// Counts those that wait, without the one on the screen.
constexpr size_t kMostWaiting = 5;
constexpr float kFadeTime = 0.15f;
constexpr float kHighlightStep = 0.2f;
constexpr float kLetters = 30, kSmallLetters = 24;
constexpr float kEnds = 136;  // of the ribbon

Object* CopyOf(std::string_view path, Transform* parent) {
    const Object* original = Templates::Find(path);
    if (!original) throw std::runtime_error("there is no template " + std::string(path));
    return World::Copy(*original, parent);
}

}  // namespace

// Returns at once for a message that finds the screen free or is forced; a forced one takes the
// place of the shown one, which doesn't come back, while the queue stays. Others wait, unless five
// wait already or the same text is among them.
void UIManager::ShowPopMessage(std::string_view text, float time, bool force) {
    if (!m_bPopMessageShowing || force) return PutPopMessage(text, time);
    const auto isSame = [&](const QueuedPopMessage& waiting) { return waiting.m_sText == text; };
    if (m_pPopMessageQueue.size() >= kMostWaiting || std::ranges::any_of(m_pPopMessageQueue, isSame)) return;
    m_pPopMessageQueue.push_back({std::string(text), time});
}

void UIManager::PutPopMessage(std::string_view text, float time) {
    // Made on first use, and again if the object has ended.
    if (!m_pPopMessage) {
        m_pPopMessage = CopyOf("UI/PopMessage", GetUIRoot());
        m_pPopMessageText = m_pPopMessage->GetComponent<Text>();
        if (Transform* shadow = m_pPopMessage->GetTransform().Child(1)) {
            m_pPopMessageShadowText = shadow->GetObject().GetComponent<Text>();
        }
    }
    WritePopMessage(text);
    // A message that was over hangs below this manager and has to return to the UI root to be
    // seen.
    m_pPopMessage->GetTransform().SetParent(GetUIRoot(), false);
    m_pPopMessage->GetTransform().MoveToEnd();
    m_pPopMessage->GetTransform().SetLocalScale(Vec3(1));
    // Undoes the opacity that the last fade left.
    m_pPopMessage->GetComponent<Rectangle>()->SetAppearance({});
    // True asks for a new layout: the text has changed even where the room has not.
    PlacePopMessage(true);
    m_fPopMessageTime = time;
    m_bPopMessageShowing = true;
}

void UIManager::WritePopMessage(std::string_view text) {
    SetText(m_pPopMessageShadowText, text);
    SetText(m_pPopMessageText, text);
}

// A message that is over waits below this object, which is never drawn and outlives all scenes.
void UIManager::RunPopMessages() {
    if (m_bPopMessageShowing) {
        if (m_fPopMessageTime > 0) m_fPopMessageTime -= FrameTime::m_fDeltaTime;
        FadePopMessage();
        if (m_fPopMessageTime > 0) return;
        // The next message waits for a later frame, since the queue is read only in the other
        // branch.
        m_bPopMessageShowing = false;
        if (m_pPopMessage) m_pPopMessage->GetTransform().SetParent(&GetTransform(), false);
    } else if (!m_pPopMessageQueue.empty()) {
        // Moved out first, because pop_front destroys the element.
        const QueuedPopMessage next = std::move(m_pPopMessageQueue.front());
        m_pPopMessageQueue.pop_front();
        PutPopMessage(next.m_sText, next.m_fTime);
    }
}

// Time stands still in a talk: news would stay over the speaker's face. It comes back afterwards.
void UIManager::FadePopMessage() {
    if (!m_pPopMessage) return;
    Transform& message = m_pPopMessage->GetTransform();
    Transform* parent = UIBaseIsActive(PanelType::TalkPanel) ? &GetTransform() : GetUIRoot();
    if (message.Parent() != parent) message.SetParent(parent, false);
    PlacePopMessage(false);
    if (m_fPopMessageTime >= kFadeTime) return;
    // Full until 0.15 seconds are left; at 0.03 the opacity is 0.03 / 0.15 = 0.2.
    m_pPopMessage->GetComponent<Rectangle>()->SetAppearance({.m_fOpacity = Clamp01(m_fPopMessageTime / kFadeTime)});
}

// In the middle, or as near to it as there is room. What is too long takes smaller letters and then a second line.
void UIManager::PlacePopMessage(bool isNew) {
    constexpr float kLetterMore = 30;  // for lines that don't break evenly
    const NewsRoom room = FindNewsRoom();
    Rectangle& place = *m_pPopMessage->GetComponent<Rectangle>();
    // The size is worked out only for a new message or a room of another width, so the tags that
    // HighlightRoutine writes cause no new layout. The position below is set on every call.
    if (isNew || room.Width() != m_fPopMessageRoom) {
        m_fPopMessageRoom = room.Width();
        m_pPopMessageText->SetFontSize(room.m_bIsOverPanels ? kSmallLetters : kLetters);
        // Linen would shine through glass.
        place.GetObject().GetComponent<Image>()->SetColor(
            *FindThemeColor(room.m_bIsOverPanels ? "Track" : "DarkGlass"));
        if (m_pPopMessageText->PreferredWidth() > room.Width()) m_pPopMessageText->SetFontSize(kSmallLetters);
        float width = m_pPopMessageText->PreferredWidth() + 1;  // exactly so much may break it
        // The ends are part of the width however many lines there are, so they are left out of the
        // division. In a room of 400, a width of 500 gives 364 / 264, rounded up to 2 lines, and
        // then 182 + 30 + 136 = 348.
        const float lines = std::ceil((width - kEnds) / (room.Width() - kEnds));
        if (lines > 1) width = std::min((width - kEnds) / lines + kLetterMore + kEnds, room.Width());
        place.SetSizeDelta({width, place.SizeDelta().y});
    }
    const Vec2 size = place.Size();
    // From -300 to 100, a ribbon 300 wide gets min(0, -50) = -50 as its middle. The left limit is
    // applied last and wins if the ribbon doesn't fit.
    const float middle = std::max(std::min(0.0f, room.m_fRight - size.x / 2), room.m_fLeft + size.x / 2);
    constexpr float kBelowScreen = 4;  // of the ribbon's edge, before panels
    // Before panels the lower edge lies 4 units below the screen: at a height of 60 on a screen of
    // 1000, the top is at 944.
    const float top = room.m_bIsOverPanels ? Canvas::ScreenSize().y + kBelowScreen - size.y : room.m_fTop;
    place.SetAnchoredPosition({middle, -top - size.y / 2});
}

const Rectangle* UIManager::PopMessage() const {
    // The parent is compared because a message put aside during a talk still counts as showing.
    const bool isThere =
        m_bPopMessageShowing && m_pPopMessage && m_pPopMessage->GetTransform().Parent() == m_pUIRoot.Get();
    return isThere ? m_pPopMessage->GetComponent<Rectangle>() : nullptr;
}

// The dialog moves first and the message after it, so the message ends up in front of both dialog
// and panels.
void UIManager::KeepMessagesInFront() {
    if (DialogIsActive()) m_pDialog->GetTransform().MoveToEnd();
    if (m_bPopMessageShowing && m_pPopMessage) m_pPopMessage->GetTransform().MoveToEnd();
}

void UIManager::ShowPopMessageLoopHighlight(std::string_view text, float time) {
    ShowPopMessage(text, time, true);
    Launch(HighlightRoutine(std::string(text), time));
}

// Takes the text by value: the routine goes on after its caller has returned, when a view could
// point to nothing.
Routine UIManager::HighlightRoutine(std::string text, float time) {
    const int length = CharacterCount(text);
    // An empty text has no letter to colour, and the remainder by length below would divide by
    // zero.
    if (!m_pPopMessageShadowText || length == 0) co_return;
    int steps = 0;
    // Worked out from the steps, so rounding doesn't add up. One second gives five steps; with
    // three letters they colour the 1st, 2nd, 3rd, 1st and 2nd.
    for (float elapsed = 0; elapsed < time; elapsed = static_cast<float>(steps) * kHighlightStep) {
        const std::string_view letter = CharacterAt(text, steps % length);
        // In bytes, not letters, since one letter may take several bytes.
        const auto start = static_cast<size_t>(letter.data() - text.data());
        WritePopMessage(text.substr(0, start) + "<color=red>" + std::string(letter) + "</color>" +
                        text.substr(start + letter.size()));
        ++steps;
        co_await Seconds(kHighlightStep);
    }
    // Leaves the text without a red letter.
    WritePopMessage(text);
}

void UIManager::ShowDialog(std::string_view content, std::function<void()> yes, std::function<void()> no,
                           std::string_view yesText, std::string_view noText) {
    GetDialog().Show({std::string(content), std::move(yes), std::move(no), std::string(yesText), std::string(noText)});
    // Must follow Show, because only an active dialog is moved to the front.
    KeepMessagesInFront();
}

void UIManager::AskInBetween(std::string_view content, std::function<void()> yes) {
    GetDialog().AskInBetween(content, std::move(yes));
    KeepMessagesInFront();
}

Dialog& UIManager::GetDialog() {
    // Made when first needed, and again once the old one has ended.
    if (!m_pDialog) m_pDialog = CopyOf("UI/Dialog", GetUIRoot())->GetComponent<Dialog>();
    return *m_pDialog;
}

void UIManager::HideDialog() {
    // Makes no dialog just to close it.
    if (m_pDialog) m_pDialog->OnClose();
}

bool UIManager::DialogIsActive() const {
    return m_pDialog && m_pDialog->GetObject().IsActive();
}

void UIManager::ShowFlowText(std::string_view text, float x, float y, float lifetime) {
    // Comes before Pop, since GetUIRoot may clear the pool.
    Transform* root = GetUIRoot();
    FlowText* flow = m_pFlowTextPool.Pop(lifetime);
    flow->GetTransform().SetParent(root, false);
    flow->GetTransform().SetLocalScale(Vec3(1));
    flow->Show(text, {x, y});
    KeepMessagesInFront();
}

void UIManager::ShowBeHitFlowText(float damage) {
    const float now = FrameTime::m_fTime;
    float height = 40;
    // After more than a second without a hit the number stands at 50 with no scatter. Hits half a
    // second apart then spread by 30, 40, 50 and 60, where it stays. The start value of
    // m_fBeHitTime makes the first hit count as a late one.
    if (now - m_fBeHitTime > 1) {
        m_fBeHitRandom = 0;
        height = 50;
    } else if (m_fBeHitRandom < 60) {
        m_fBeHitRandom += m_fBeHitRandom == 0 ? 30 : 10;
    }
    m_fBeHitTime = now;
    const float x = AverageRandom(-m_fBeHitRandom, m_fBeHitRandom, 2);
    const float y = height + AverageRandom(-m_fBeHitRandom, m_fBeHitRandom, 2);
    // The cast drops the fraction: 12.9 shows as 12.
    ShowFlowText(std::to_string(static_cast<int>(damage)), x, y, 0.5f);
}

}  // namespace brakken
