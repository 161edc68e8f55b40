#include "ui/toolkit/tips/HoverTipItem.h"

#include "engine/ui/Parts.h"
#include "runtime/util/StringUtils.h"
#include "ui/toolkit/text/GetStringByLocalization.h"

namespace toolkit {

static const engine::Part<PrimaryTextItem> Row("PrimaryTextItem", [](auto& part) {
    part("titleText", &PrimaryTextItem::titleText)("contentText", &PrimaryTextItem::contentText);
});

static const engine::Part<TitleAndContentHoverTipItem> Block("TitleAndContentHoverTipItem", [](auto& part) {
    using Item = TitleAndContentHoverTipItem;
    part("titleNameText", &Item::titleNameText)("tipText", &Item::tipText);
    part("popCardItem", &Item::popCardItem).Optional();
});

std::string TextOnPaper(const std::string& text) {
    constexpr std::pair<std::string_view, std::string_view> Tones[] = {
        {"=#ffc350", "=#583F80"}, {"=#3bd890", "=#4F7330"}, {"=#ff7d2f", "=#8A2F3C"},
        {"=#3b9eff", "=#22557F"}, {"=#ff3b3b", "=#A8383C"}, {"=#ffdfcf", "=#2A2036"},
        {"=#ff402c", "=#A8383C"}, {"=#2fea38", "=#4F7330"}, {"=yellow", "=#8A5A12"}};
    std::string onPaper = text;
    for (const auto& [usual, dark] : Tones) onPaper = runtime::StringUtils::Replace(onPaper, usual, dark);
    return GetStringByLocalization(onPaper);
}

static void Show(engine::RichLabel& label, const std::string& text) {
    label.Owner().SetActive(!text.empty());
    label.SetText(TextOnPaper(text));
}

void PrimaryTextItem::SetText(const std::string& title, const std::string& content) {
    Owner().SetActive(!title.empty() || !content.empty());
    Show(*titleText, title);
    Show(*contentText, content);
}

void TitleAndContentHoverTipItem::CustomData(const HoverTipDetailData& data) {
    const bool isCard = data.CardId >= 1 && popCardItem;
    if (popCardItem) popCardItem->Owner().SetActive(isCard);
    Show(*titleNameText, isCard ? popCardItem->RenderCard(data.CardId) : data.Title);
    Show(*tipText, isCard ? "" : data.Content);
}

}  // namespace toolkit
