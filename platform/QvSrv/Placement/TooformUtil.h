// Services for those who place feature templates.
#pragma once

#include "WyKernel/Fragment.h"
#include "ky/Family/DeselTable.h"
#include "ky/Template/TemplateFeature.h"

class ZOxSceneDoc;

class QVxTooformUtil
{
public:
    // A document of the placement's own: what is tried out there changes neither the file nor a window that shows it.
    static JAxResult OpenTemplate(const std::wstring& path, std::unique_ptr<ZOxSceneDoc>& document);
    // The same of a feature that was placed, to edit it: the file that it came from may be gone.
    static JAxResult MakeTemplate(const KYxTemplateFeature& placed, std::unique_ptr<ZOxSceneDoc>& document);
    // Features that are placed from it get the name, or that of the file.
    static JAxResult StoreTemplate(const std::wstring& path, const KYxTemplateFeature::Choice& choice,
                                   std::wstring name = {});

    // The table of the argument, for lists and grids that show one: nobody saves it. Empty when the argument has none.
    static TQuRef<KYxDeselTable> TableArgToDeselTable(const TQuRef<KYxTemplateArg>& arg);

    // A template that is to be placed, or a feature that was, takes the values of that row, counted from 1 on.
    static JAxResult ChooseSize(const KYxTemplateFeature& feature, int row);
    static int FindSize(const KYxTemplateFeature& feature); // whose values it has; 0: none

    // The n-th of what is computed directly from the node that is of the type, from 0 on. Empty without one.
    template <class Node> static TQuRef<Node> GetNthImmediateSuccessorOfType(const KYxNode& node, size_t n = 0)
    {
        for (const TQuRef<KYxNode>& each : KYxFragment::GetImmediateDependents(node))
            if (const auto found = TQuRefCast<Node>(each); found && n-- == 0)
                return found;
        return {};
    }
};
