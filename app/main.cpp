#include "boot/launch/Launch.h"

int main(int count, char** words) {
    engine::Options options;
    if (const auto exitCode = options.Read(count, words)) return *exitCode;
    return boot::Launch(options, words).Run();
}
