// A member whose family has changed since is made anew, in its own file and with the values that the user gave it. So
// is one whose row leaves out components when any of the family's has changed: those had held others. The open
// assemblies that show it follow. So it is when one of these files is saved, for open members, as far as nobody has to
// be asked or told something: those wait until somebody opens or places them. One that is edited in its place follows
// when the user leaves it.
#pragma once

#include "JAx/Result.h"
#include "ky/Family/FamilyMember.h"

#include <string>

class ZOxSceneDoc;

class QVxMemberRenewal
{
public:
    // A variant of the family, which was saved under another name, has members of its own. One whose family was moved
    // away from it is still known while both are as they were.
    static bool IsMemberOf(const ZOxSceneDoc& document, const ZOxSceneDoc& family);
    static bool IsBehind(const KYxFamilyMember& member, const ZOxSceneDoc& family);

    // All that the document shows or takes something from, and what that was made of, as it is now.
    static KYxFamilyMember::Sources FindSources(const ZOxSceneDoc& document);

    // For whoever opens or places the document: as it should be, which may be another one than before. The members that
    // it shows or has parameters from follow their families too, at any depth. When a member itself was changed, has
    // changes of its family that this one's file never got, or is shown in a model state that the family doesn't have
    // any more, the user decides, once for all of a family. What can't be renewed stays as it is, and the user is told.
    // Inside a transaction nothing happens. What is changed in the family and not saved counts only for those who work
    // with the family itself.
    enum EFamily
    {
        Saved,
        AsItIsNow
    };
    static ZOxSceneDoc* Follow(ZOxSceneDoc& document, EFamily family = Saved);
    // The same for whoever takes something from the file.
    static JAxResult Load(const std::wstring& file, ZOxSceneDoc*& document);

    static void OnLeft(const ZOxSceneDoc& document); // it is no longer edited in its place
};
