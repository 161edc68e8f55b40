#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/core/Value.h"

namespace boot {

/// What a form that asks for a number of items is opened with.
class SelectItemFormData : public engine::Shared {
public:
    int ItemId;
    std::string Title, Description, ConfirmBtnTxt, CancelBtnTxt;
    std::function<void(int)> ConfirmBtnCallback;
    std::function<void()> CancelBtnCallback;
    std::function<void(int, const std::string&)> ValueChangeCallback;
    std::string IconUrl;
    int TotalCount;
    bool SelectMaxCount;

    SelectItemFormData(int totalCount, int itemId, std::function<void(int)> confirmBtnCallback,
                       std::function<void()> cancelBtnCallback,
                       std::function<void(int, const std::string&)> valueChangeCallback, std::string iconUrl,
                       std::string description, std::string title, std::string confirmBtnTxt, std::string cancelBtnTxt,
                       bool selectMaxCount)
        : ItemId(itemId),
          Title(std::move(title)),
          Description(std::move(description)),
          ConfirmBtnTxt(std::move(confirmBtnTxt)),
          CancelBtnTxt(std::move(cancelBtnTxt)),
          ConfirmBtnCallback(std::move(confirmBtnCallback)),
          CancelBtnCallback(std::move(cancelBtnCallback)),
          ValueChangeCallback(std::move(valueChangeCallback)),
          IconUrl(std::move(iconUrl)),
          TotalCount(totalCount),
          SelectMaxCount(selectMaxCount) {}
};

}  // namespace boot
