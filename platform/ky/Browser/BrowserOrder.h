// The order in which the browser shows steps of the history, components, and the folders that hold them. The user
// arranges them: in an assembly freely, in a part together with its history.
#pragma once

#include "ky/Browser/BrowserCollector.h"

class KYxComponent;

struct KYxBrowserPlace
{
    enum ESide : int32_t
    {
        Before = 0,
        Behind = 1,
        Inside = 2, // of a folder, at its end
    };

    TQuRef<KYxNode> neighbour; // or the folder
    ESide side = Behind;
};

class KYxBrowserOrder
{
public:
    // What stands beside the node: in the same folder, or with it at the top.
    static std::vector<TQuRef<KYxNode>> GetSiblings(const KYxNode& node);

    // Whether the nodes, in their order, can stand there. In a part none passes what it needs, or what needs it.
    static JAxResult CheckMove(const std::vector<TQuRef<KYxNode>>& nodes, const KYxBrowserPlace& place);
    static JAxResult Move(const std::vector<TQuRef<KYxNode>>& nodes, const KYxBrowserPlace& place);

    // Without a name it gets one, and without a neighbour it comes last.
    static JAxResult NewFolder(const TQuRef<KYxComponent>& component, const KYxBrowserPlace& place,
                               const std::wstring& name, TQuRef<KYxUserBrowserFolder>& created);
    // At the place of the first node, and the others behind that.
    static JAxResult GatherInFolder(const std::vector<TQuRef<KYxNode>>& nodes, const std::wstring& name,
                                    TQuRef<KYxUserBrowserFolder>& created);
    static void DeleteFolder(const TQuRef<KYxBrowserCollector>& folder); // what was in it takes its place
};

// What the user has moved at the top of an assembly's browser.
class KYxBrowserArrangement : public KYxNode
{
    TQU_META(KYxBrowserArrangement)

public:
    KYxBrowserArrangement();

    std::vector<TQuRef<KYxNode>> Arrange(std::vector<TQuRef<KYxNode>> nodes) const; // newer ones come last
    void SetOrder(const std::vector<TQuRef<KYxNode>>& nodes) { m_order = nodes; }

private:
    TQuVector<TQuRef<KYxNode>> m_order{this, "order"};
};
