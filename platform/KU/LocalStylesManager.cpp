/*
 * Answers questions about a document's views and scene from its KUxDocumentStyles, and falls back
 * to defaults when nothing is kept there. Getters only look with Of, while setters use Need when
 * there is something to store. KUxStyles makes this available through the document's interface
 * set, where Of finds it again.
 */
#include "KU/LocalStylesManager.h"

#include "KU/DocumentStyles.h"
#include "KU/StylesManager.h"

PkGeVector3d KUxLocalStylesManager::GetFrontView() const
{
    const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(m_database);
    // HasFront decides for front and up alike, so the two come from the same source.
    return styles && styles->HasFront() ? styles->GetFront() : m_defaults.front;
}

PkGeVector3d KUxLocalStylesManager::GetUpView() const
{
    const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(m_database);
    return styles && styles->HasFront() ? styles->GetUp() : m_defaults.up;
}

// Replay takes the views that it finds, so here and below even the same one makes an undo step.
void KUxLocalStylesManager::SetFrontView(const PkGeVector3d& front, const PkGeVector3d& up)
{
    ResetFrontView();
    KUxDocumentStyles::Need(m_database).SetFront(front, up);
}

void KUxLocalStylesManager::ResetFrontView()
{
    // Default vectors clear what was set. Without document styles there is nothing to clear.
    if (const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(m_database))
        styles->SetFront({}, {});
}

std::optional<KUxHomeView> KUxLocalStylesManager::GetHomeView() const
{
    const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(m_database);
    return styles ? styles->GetHomeView() : std::nullopt;
}

void KUxLocalStylesManager::SetHomeView(const KUxHomeView& home)
{
    KUxDocumentStyles& styles = KUxDocumentStyles::Need(m_database);
    // Going through "none" makes the second call a change even if the view is the same.
    styles.SetHomeView({});
    styles.SetHomeView(home);
}

KUxSceneOptions KUxLocalStylesManager::GetSceneOptions() const
{
    const TQuRef<KUxDocumentStyles> styles = KUxDocumentStyles::Of(m_database);
    const KUxSceneOptions* options = styles ? styles->GetSceneOptions() : nullptr;
    return options ? *options : KUxSceneOptions();
}

void KUxLocalStylesManager::SetSceneOptions(const KUxSceneOptions& options)
{
    // Compares with what is in effect, so setting the defaults in a document that has no options
    // stores nothing.
    if (options != GetSceneOptions())
        KUxDocumentStyles::Need(m_database).SetSceneOptions(options);
}

// A direction that the default front knows, as it lies to the present front.
PkGeVector3d KUxLocalStylesManager::ToFront(const PkGeVector3d& direction) const
{
    const PkGeVector3d& front = m_defaults.front;
    const PkGeVector3d& up = m_defaults.up;
    const PkGeVector3d newFront = GetFrontView(), newUp = GetUpView();
    // Splits the direction into its parts along the default front, up and front x up, and puts
    // them together along the present ones. With the default directions, (1, 1, 1) has the parts
    // -1, 1 and 1; if the front becomes (1, 0, 0) and up stays, the result is (-1, 1, 1). Both
    // pairs must be perpendicular unit vectors, or lengths and angles change.
    return newFront * direction.dotProduct(front) + newUp * direction.dotProduct(up) +
           newFront.crossProduct(newUp) * direction.dotProduct(front.crossProduct(up));
}

KUxLocalStylesManager* KUxStyles::Of(const TQuDatabase& database)
{
    QOxStyles* styles = database.Interfaces().Find<QOxStyles>(JAxGuidForQOxStyles);
    return styles ? styles->GetLocalStylesManager() : nullptr;
}

KUxStylesManager* KUxStyles::GetStylesManager()
{
    return &KUxStylesManager::Of(m_database);
}

TQuRef<ZOxStylesCollection> KUxStyles::GetStylesCollection(std::string_view name, bool create)
{
    KUxStylesManager& manager = KUxStylesManager::Of(m_database);
    // Only the first branch may make the collection.
    return create ? manager.GetStylesCollection(name) : manager.FindStylesCollection(name);
}
