#include "runtime/forms/UIFormData.h"

namespace runtime {

UIFormDataPtr FormData(const engine::Value& userData, std::function<void()> onFormCloseAction) {
    return std::make_shared<UIFormData>(userData, false, std::move(onFormCloseAction));
}

}  // namespace runtime
