/*
 * Answers colour queries from two sources: the highlight colour comes from the pre-selection set
 * of the document that owns the object, the background and sheet border colours from the current
 * colour scheme of the preferences.
 */
#include "Interfaces/DocEnvironment.h"

#include "KU/SelectionSet.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

static const ZOxColorScheme& GetScheme()
{
    // Looked up anew at each call, so a change of scheme shows at the next query.
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
}

JOxColor QVxQOxDocEnvironment::GetHighlightColor(const TQuRefBase& object) const
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(object);
    return document ? document->GetPreSelectionSet()->GetColor() : JOxColor::notAColor;
}

JOxColor QVxQOxDocEnvironment::GetBackgroundColor(const TQuRefBase&) const
{
    return GetScheme().GetBackgroundColor(); // all documents have the same
}

JOxColor QVxQOxDocEnvironment::Get2DSheetBorderColor(const TQuRefBase&) const
{
    return GetScheme().Get2DSheetBorderColor();
}
