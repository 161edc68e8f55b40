#include "engine/window/Window.h"

#include "engine/core/Error.h"

namespace engine {

struct Window::Data {};

Window::Window() = default;
Window::~Window() = default;
void Window::Destroyed() { Close(); }
void Window::Open(const Options& options) { throw Error("There is no display"); }
void Window::Close() { m_Data.reset(); }
std::vector<Window::Resolution> Window::Resolutions() const { return {}; }
void Window::SetResolution(int width, int height, bool fullScreen) {}
bool Window::IsFullScreen() const { return false; }

}  // namespace engine
