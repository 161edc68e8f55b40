#include "runtime/entry/Managers.h"
#include "online/AntiAddictionManager.h"
#include "online/ErrorLogger.h"
#include "online/HttpRequestManager.h"
#include "online/LoginManager.h"
#include "online/SDKManager.h"
#include "online/WebApi.h"
#include "online/sockets/NetConnectorComponent.h"

namespace online {

/// They are there from the game's start on. The others ask the store for the device.
static const runtime::Managers<SDKManager, HttpRequestManager, WebApi, LoginManager, AntiAddictionManager, ErrorLogger,
                               NetConnectorComponent>
    Known;

}  // namespace online
