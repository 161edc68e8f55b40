#include "boot/forms/DefaultAutoBindRuleHelper.h"

#include <algorithm>

#include "boot/forms/ComponentAutoBindTool.h"

namespace boot {

namespace {

[[maybe_unused]] const bool Known = [] {
    engine::BindList::SetMaker(
        [](engine::Object& form) -> engine::BindList& { return form.Add<ComponentAutoBindTool>(); });
    return true;
}();

/// The prefixes that names are checked for; forms may also use those that their own layer adds.
constexpr const char* Usual[] = {"Trans",  "OldAnim", "NewAnim",    "Rect",   "Canvas", "Group",  "VGroup",
                                 "HGroup", "GGroup",  "TGroup",     "Btn",    "Img",    "RImg",   "Txt",
                                 "TxtM",   "Input",   "Slider",     "Mask",   "Mask2D", "Tog",    "Sbar",
                                 "SRect",  "Drop",    "USpriteAni", "VGridV", "HGridV", "VListV", "HListV"};

}  // namespace

DefaultAutoBindRuleHelper::DefaultAutoBindRuleHelper() {
    for (const char* prefix : Usual) m_PrefixesDict.emplace_back(prefix, engine::ControlKind::Find(prefix)->name);
}

bool DefaultAutoBindRuleHelper::IsValidBind(const engine::Object& target, std::vector<std::string>& filedNames,
                                            std::vector<std::string>& componentTypeNames) const {
    const std::string& name = target.Name();
    const std::size_t last = name.rfind('_');
    if (last == std::string::npos) return false;
    const std::string control = name.substr(last + 1);
    for (std::size_t at = 0; at <= last;) {
        const std::size_t end = name.find('_', at);
        const std::string prefix = name.substr(at, end - at);
        const auto kind = std::ranges::find(m_PrefixesDict, prefix, &std::pair<std::string, std::string>::first);
        if (kind == m_PrefixesDict.end()) {
            engine::Log::Print(engine::LogChannel::Error,
                               name + "的命名中" + prefix + "不存在对应的组件类型，绑定失败");
            return false;
        }
        filedNames.push_back(prefix + "_" + control);
        componentTypeNames.push_back(kind->second);
        at = end + 1;
    }
    return true;
}

}  // namespace boot
