#include "runtime/entry/CustomGameEntry.h"

namespace runtime {

engine::Object& CustomGameEntry::NewPlace(const std::string& name) {
    return engine::Object::Create(name, engine::Object::FindInScenes("ZorvRoot/Customs"));
}

}  // namespace runtime
