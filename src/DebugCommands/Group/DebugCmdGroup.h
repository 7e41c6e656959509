// The developer tools of a document. A document has them when the test toolbar is allowed. Each tool registers itself,
// with its place among the others:
//
//     const QVxDebugTool<QVxDebugBodyCmd> bodies(15);
#pragma once

#include "ZOUI/Command/CommandGroup.h"

#include <type_traits>

class QVxDebugCmdGroup : public ZOxDocCommandGroup
{
public:
    explicit QVxDebugCmdGroup(ZOxSceneDoc* document);

    using ZOxDocCommandGroup::Add;
    void Add(std::unique_ptr<CCmdTarget> target); // no command: it only hears what the framework tells the commands

    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

private:
    std::vector<std::unique_ptr<CCmdTarget>> m_targets;
};

class QVxDebugToolRegistration
{
public:
    using AddTo = void (*)(QVxDebugCmdGroup& group);

    QVxDebugToolRegistration(int place, AddTo addTo);
    QVxDebugToolRegistration(const QVxDebugToolRegistration&) = delete;
    QVxDebugToolRegistration& operator=(const QVxDebugToolRegistration&) = delete;
    ~QVxDebugToolRegistration();

private:
    friend class QVxDebugCmdGroup;

    int m_place;
    AddTo m_addTo;
};

// The tool is made with the document, or without arguments.
template <class Tool> class QVxDebugTool : public QVxDebugToolRegistration
{
public:
    explicit QVxDebugTool(int place) : QVxDebugToolRegistration(place, AddNew) {}

private:
    static void AddNew(QVxDebugCmdGroup& group)
    {
        using Base = std::conditional_t<std::is_base_of_v<ZOxCommand, Tool>, ZOxCommand, CCmdTarget>;
        if constexpr (std::is_constructible_v<Tool, ZOxSceneDoc*>)
            group.Add(std::unique_ptr<Base>(std::make_unique<Tool>(group.GetDocument())));
        else
            group.Add(std::unique_ptr<Base>(std::make_unique<Tool>()));
    }
};
