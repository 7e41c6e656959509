/*
 * Registers the folder's class; it adds nothing to a plain node.
 */
#include "ky/BrowserFolder.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxBrowserFolder, KYxNode)

KYxBrowserFolder::KYxBrowserFolder() = default;
