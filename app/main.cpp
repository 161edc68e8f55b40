#include "engine/core/Application.h"

int main() {
    engine::Application application({});
    while (application.Clock().Frame() < 300 && application.Frame()) {
    }
}
