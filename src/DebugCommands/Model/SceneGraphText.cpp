/*
 * Turns scene nodes, display lists and compiled occurrences into nested text, with an opening and
 * a closing line for each, and writes it to one or more files. The Write methods recurse and add
 * to m_text; when that grows past m_fileLength, WriteOpenLine has it flushed to the next file. The
 * caller must end with Finish, which writes the rest and tells whether any file failed.
 */
#include "DebugCommands/Model/SceneGraphText.h"

#include "VOData/SceneNodeUtil.h"
#include "Windows/System/Path.h"

#include <fstream>

VOxBodyDLBuilder& QVxBodyDLBuilders::Get(VOxBodyDLNode& node)
{
    // The first request for a node finds an empty entry and fills it; later ones get the same
    // builder.
    TQuOwned<VOxBodyDLBuilder>& builder = m_builders[TQuRef<VOxBodyDLNode>(&node)];
    if (!builder)
        builder = TQuOwned(new VOxBodyDLBuilder(node));
    return *builder;
}

size_t QVxSceneGraphText::CountNodes(VOxSceneNode& root)
{
    class DebugDumpVisitor : public VOxVisitor
    {
    public:
        bool Visit(VOxSceneNode&) override
        {
            ++count;
            return true;
        }

        size_t count = 0;
    };
    DebugDumpVisitor visitor;
    root.Accept(visitor);
    return visitor.count;
}

static std::wstring Repeat(const wchar_t* text, int count)
{
    std::wstring all;
    while (count-- > 0)
        all += text;
    return all;
}

static std::wstring Describe(const TQuIDed& object)
{
    // The caller puts the opening bracket in front, with a slash for a closing line.
    return FormatText(L"%s: %lx> \n",
                      {VOxSceneNodeUtil::GetPointerClassName(object), VOxSceneNodeUtil::GetAddress(object)});
}

void QVxSceneGraphText::WriteOpenLine(const TQuIDed& object, const Values& values, int depth)
{
    m_text += Repeat(L"---", depth) + L"<" + Describe(object);
    for (const auto& [name, value] : values)
        m_text += Repeat(L"   ", depth) + name + L" => " + value + L" \n ";
    // The length is checked only here, after the values, so a file can exceed the limit but
    // doesn't break off inside an opening entry. Its closing line may land in a later file.
    if (m_text.size() > m_fileLength)
        FlushDumpText();
}

void QVxSceneGraphText::WriteCloseLine(const TQuIDed& object, int depth)
{
    m_text += Repeat(L"   ", depth) + L"</" + Describe(object);
}

void QVxSceneGraphText::WriteSceneNode(VOxSceneNode& node, int depth)
{
    Values values;
    node.AddToDump(values);
    WriteOpenLine(node, values, depth);
    if (const auto* group = dynamic_cast<const VOxGroupNode*>(&node))
        for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
            if (child)
                WriteSceneNode(*child, depth + 1);
    if (auto* body = dynamic_cast<VOxBodyDLNode*>(&node)) {
        VOxBodyDLBuilder& builder = m_builders.Get(*body);
        // Any of the three lists may be null; WriteDisplayListItem skips those.
        WriteDisplayListItem(builder.GetDisplayList(), depth + 1);
        WriteDisplayListItem(builder.GetCoalescedFaceDL(), depth + 1);
        WriteDisplayListItem(builder.GetCoalescedEdgeDL(), depth + 1);
    } else if (auto* other = dynamic_cast<VOxDisplayListNode*>(&node)) {
        WriteDisplayListItem(other->GetDisplayList(), depth + 1);
    }
    WriteCloseLine(node, depth);
}

void QVxSceneGraphText::WriteDisplayListItem(const TQuRef<VOxDisplayListItem>& item, int depth)
{
    if (!item)
        return;
    const auto list = TQuRefCast<VOxDisplayList>(item);
    Values values;
    if (list)
        list->AddToDump(values);
    WriteOpenLine(*item, values, depth);
    // In a large graph a body's display list keeps its own lines and values, but its items are
    // left out.
    if (list && !(m_isLarge && TQuRefCast<VOxBodyDisplayList>(item)))
        for (const TQuRef<VOxDisplayListItem>& each : *list)
            WriteDisplayListItem(each, depth + 1);
    WriteCloseLine(*item, depth);
}

void QVxSceneGraphText::WriteCompiledNode(const VOxCompiledOccurrence& node, int depth)
{
    Values values;
    node.AddToDump(values);
    WriteOpenLine(node, values, depth);
    if (const TQuRef<VOxSceneNode>& source = node.GetSource()) {
        Values ofSource;
        source->AddToDump(ofSource);
        // The source is opened and closed at the depth of its occurrence and without its children;
        // a source shared by several occurrences is written with each.
        WriteOpenLine(*source, ofSource, depth);
        WriteCloseLine(*source, depth);
    }
    if (const auto* list = dynamic_cast<const VOxCompiledNodeList*>(&node))
        for (const auto& child : list->Nodes())
            WriteCompiledNode(*child, depth + 1);
    WriteCloseLine(node, depth);
}

// The first file has the chosen name, and those behind it a number before the extension.
void QVxSceneGraphText::FlushDumpText()
{
    // The buffer is emptied even after a failure, so it doesn't keep growing while the rest is
    // being put together.
    const std::string text = ToUtf8(std::exchange(m_text, {}));
    if (m_hasFailed)
        return;
    std::wstring file = m_file;
    if (m_fileCount) {
        // Only a dot within the file name counts: the second file of dump.txt is dump1.txt, but
        // that of out.d/dump is out.d/dump1. Without a separator npos + 1 gives 0, the start of
        // the name.
        const size_t name = file.find_last_of(L"/\\") + 1, dot = file.rfind(L'.');
        file.insert(dot != file.npos && dot >= name ? dot : file.size(), std::to_wstring(m_fileCount));
    }
    std::ofstream stream(ToPath(file), m_fileCount ? std::ios::app : std::ios::trunc);
    stream << text;
    stream.close();
    // Read after closing, because text still buffered is written only then and may fail. Once set,
    // it stops all further files.
    m_hasFailed = stream.fail();
    ++m_fileCount;
}

bool QVxSceneGraphText::Finish()
{
    if (!m_text.empty())
        FlushDumpText();
    return !m_hasFailed;
}
