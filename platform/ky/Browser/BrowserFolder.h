// A folder of the model browser that the user has made for steps of the history.
#pragma once

#include "ky/Browser/BrowserCollector.h"

using KYxBrowserFolder = KYxUserBrowserFolder;
