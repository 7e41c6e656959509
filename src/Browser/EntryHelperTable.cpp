// The helpers for entries whose classes other modules have, and which this library lets the user work with.
#include "Browser/AnalysisEntryHelpers.h"
#include "Browser/CollectorEntryHelpers.h"
#include "Browser/DocumentEntryHelpers.h"
#include "Browser/InterfaceEntryHelpers.h"
#include "Browser/LinkedEntryHelpers.h"
#include "Browser/WorkFeatureEntryHelpers.h"
#include "Main/LibrarySetup.h"

#include <optional>

namespace {
// Empty until the setup function fills it, since constructing the table is what registers the
// helpers. Each helper is made once and filed under the class of its entries, so a new helper
// takes effect only when it is named in this list.
std::optional<QVxEntryHelperTable<
    CGEntryHelper, OLEEntryHelper, OLEFolderEntryHelper, OriginFolderEntryHelper, QVxUCSEntryHelper,
    MateInterfaceEntryHelper, FlushInterfaceEntryHelper, AngleInterfaceEntryHelper, TangentInterfaceEntryHelper,
    InsertInterfaceEntryHelper, RotateInterfaceEntryHelper, RtnTrnInterfaceEntryHelper, TranslateInterfaceEntryHelper,
    CompositeInterfaceEntryHelper, QVxUserFolderFixedEntryHelper, BucketEntryHelper, YOxSolidEntryHelper,
    YOxSurfaceEntryHelper, YOxWireEntryHelper, YOxPointEntryHelper, YOxDiagEntryHelper, QVxATFolderEntryHelper,
    QVxATEntryHelper, QIxCompInterfaceEntryHelper, QVxReferenceFeatureEntryHelper, JUx3DPrinterDocEntryHelper,
    QVxModelStatesFolderEntryHelper, QVxModelStateEntryHelper, QVxPluvoFolderEntryHelper,
    QVxRepresentationFolderEntryHelper>>
    s_browserEntryHelpers;

void RegisterBrowserEntryHelpers()
{
    // If a table were already there, emplace would destroy it first, and so unregister it before
    // the new one registers.
    s_browserEntryHelpers.emplace();
}

void UnregisterBrowserEntryHelpers()
{
    // Destroying the table unregisters its helpers; on an empty optional this does nothing.
    s_browserEntryHelpers.reset();
}

// Declared after the optional and therefore destroyed before it.
const QVxLibrarySetup setUpEntryHelpers(RegisterBrowserEntryHelpers, UnregisterBrowserEntryHelpers);
} // namespace
