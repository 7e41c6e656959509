// The styles that a document keeps for itself. Its interface set has them, when there are any.
#pragma once

#include "Jo/CameraRecord.h"
#include "KU/SceneOptions.h"
#include "tqu/Interface.h"

#include <optional>

class KUxStylesManager;
class ZOxStylesCollection;

// The sides of a model. Front and up are ways to look and to hold the head; the isometric view goes from the model
// towards the eye.
struct KUxViewDirections
{
    PkGeVector3d front{0, 0, -1}, up{0, 1, 0};
    PkGeVector3d iso{1, 1, 1}, isoUp{0, 1, 0};
};

// The camera that "home" leads to. One that floats keeps its direction only, and shows the whole model.
struct KUxHomeView : JOxCameraRecord
{
    bool isFloating = true;

    template <class Archive> friend void TQuFields(Archive& archive, KUxHomeView& home)
    {
        TQuFields(archive, static_cast<JOxCameraRecord&>(home));
        archive(home.isFloating);
    }
};

// What is set here is part of the document: it is saved, and undone with the transaction in which it was set.
class KUxLocalStylesManager
{
public:
    explicit KUxLocalStylesManager(TQuDatabase& database, const KUxViewDirections& defaults = {})
        : m_database(database), m_defaults(defaults)
    {
    }

    PkGeVector3d GetFrontView() const;
    PkGeVector3d GetUpView() const;
    void SetFrontView(const PkGeVector3d& front, const PkGeVector3d& up);
    void ResetFrontView();

    // The isometric view shows the front wherever that is.
    PkGeVector3d GetIsoVec() const { return ToFront(m_defaults.iso); }
    PkGeVector3d GetIsoUpVec() const { return ToFront(m_defaults.isoUp); }
    const PkGeVector3d& GetDefaultIso() const { return m_defaults.iso; }
    const PkGeVector3d& GetDefaultIsoUpVec() const { return m_defaults.isoUp; }

    std::optional<KUxHomeView> GetHomeView() const; // none: the isometric view
    void SetHomeView(const KUxHomeView& home);

    KUxSceneOptions GetSceneOptions() const;
    void SetSceneOptions(const KUxSceneOptions& options);

private:
    PkGeVector3d ToFront(const PkGeVector3d& direction) const;

    TQuDatabase& m_database;
    KUxViewDirections m_defaults;
};

class QOxStyles : public QOxInterface
{
public:
    virtual KUxLocalStylesManager* GetLocalStylesManager() = 0;
    virtual KUxStylesManager* GetStylesManager() = 0;
    // By its internal name. Empty when no module has such styles or, unless it is to be made, the document none yet.
    virtual TQuRef<ZOxStylesCollection> GetStylesCollection(std::string_view name, bool create) = 0;
};

constexpr JAxGUID JAxGuidForQOxStyles = JAxGUID::FromName("QOxStyles");

// Gives a document its styles for as long as it lives.
class KUxStyles : public QOxStyles, public TQuInterface
{
public:
    explicit KUxStyles(TQuDatabase& database, const KUxViewDirections& defaults = {})
        : TQuInterface(database, JAxGuidForQOxStyles), m_database(database), m_manager(database, defaults)
    {
    }

    static KUxLocalStylesManager* Of(const TQuDatabase& database); // null for a document without styles
    KUxLocalStylesManager* GetLocalStylesManager() override { return &m_manager; }
    KUxStylesManager* GetStylesManager() override;
    TQuRef<ZOxStylesCollection> GetStylesCollection(std::string_view name, bool create) override;

private:
    TQuDatabase& m_database;
    KUxLocalStylesManager m_manager;
};
