#include "boot/platform/AndroidJava.h"

#include <map>

namespace boot {

namespace {

std::map<std::string, AndroidJava::Maker>& Classes() {
    static std::map<std::string, AndroidJava::Maker> classes;
    return classes;
}

}  // namespace

AndroidJava::Class::Class(const std::string& name, Maker maker) {
    Classes()[name] = std::move(maker);
}

AndroidJavaPtr AndroidJava::Make(const std::string& className, const AndroidJavaObject::Args& args) {
    const auto found = Classes().find(className);
    return found == Classes().end() ? nullptr : found->second(args);
}

}  // namespace boot
