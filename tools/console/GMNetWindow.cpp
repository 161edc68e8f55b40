/*
 * Draws a barred button and a wide field, whose text the window keeps.
 */
#include "tools/console/GMNetWindow.h"

#include "tools/console/Controls.h"

namespace tools {

void GMNetWindow::OnDrawScrollableWindow() {
    Barred("发送指令");
    Field("", m_SendCommand, 900);
    EndRow();
}

}  // namespace tools
