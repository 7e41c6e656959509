// Shows and hides the glyphs of component interfaces, in all documents at once.
#pragma once

struct QVxInterfaceVisibilityCmd
{
    static bool AreJoinpinsVisible();
    static void SetJoinpinVisibility(bool visible);
};
