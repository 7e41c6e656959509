// The one transaction manager: nested transactions over all documents, undo and redo.
#pragma once

#include "JAx/Result.h"
#include "tqu/Database.h"
#include "tqu/TxnBulletin.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// Selectors that stand where a transaction id is expected.
constexpr uint32_t kNoTxn = 0xFFFFFFFC;         // no transaction
constexpr uint32_t kLastDoneTxn = 0xFFFFFFFD;   // the one that undo takes back next
constexpr uint32_t kLastUndoneTxn = 0xFFFFFFFF; // the one that redo brings back next

// Whoever shows previews; see TQuTxnMgr::StartPreview.
class TQuPreviewer
{
public:
    // All that it shows, now: something else is about to change. The database is that of the newest one.
    virtual void TakeBackPreviews(const TQuDatabase* database) = 0;

protected:
    ~TQuPreviewer() = default;
};

// A transaction and what it recorded. Committed inside another it is one step of that one.
class TQuTxn final : public TQuTxnBulletin
{
public:
    TQuTxn(uint32_t id, TQuDatabase* database, std::wstring name);

    uint32_t GetId() const { return m_id; }
    const std::wstring& GetName() const { return m_name; }
    const TQuDatabase* GetOrigin() const
    {
        return m_origin;
    } // of the document in whose window it was made; may be null
    uint32_t GetUndoneAfter() const { return m_undoneAfter; } // the newest transaction when it was taken back
    const std::vector<const TQuDatabase*>& GetTouched() const { return m_touched; } // whose saved objects it changed
    bool Touches(const TQuDatabase* database) const;
    bool SharesDatabaseWith(const TQuTxn& other) const;
    bool IsWaiting() const { return m_isWaiting; } // a preview that is complete

    // Every object that was created, deleted or changed, once. Those that don't exist now are empty references.
    std::vector<TQuRef<TQuIDed>> GetObjects() const;

    JAxResult PreCommit() override;
    void Commit() override;
    void Abort() override;
    JAxResult PreUndo() override;
    void AbortUndo() override;
    void Undo() override;
    JAxResult PreRedo() override;
    void AbortRedo() override;
    void Redo() override;

private:
    friend class TQuTxnMgr;
    friend class TQuTxnTest;

    bool IsUndoStep() const { return m_database && !m_touched.empty(); }
    void Close(); // notes which documents it touched
    // Takes out the last undo step that was committed inside this one, or the one with the id, with everything since.
    std::unique_ptr<TQuTxn> TakeStep(uint32_t selector);
    void Forget(const TQuDatabase& database);
    void CollectObjects(std::vector<TQuRef<TQuIDed>>& objects) const;

    uint32_t m_id;
    uint32_t m_undoneAfter = 0;
    TQuDatabase* m_database;
    std::wstring m_name;
    std::vector<std::unique_ptr<TQuTxnBulletin>> m_bulletins;
    std::vector<std::unique_ptr<TQuTxn>> m_undone; // steps taken back while this transaction is open
    std::vector<const TQuDatabase*> m_touched;
    const TQuDatabase* m_origin = nullptr;
    const TQuDatabase* m_madeIn = nullptr;   // the origin before it was taken back
    const TQuDatabase* m_follower = nullptr; // that computes from others here
    TQuPreviewer* m_previewer = nullptr;
    bool m_isPreview = false;
    bool m_isWaiting = false;
};

// Is told of transactions, nested ones too, while it exists. Observers with a lower priority number are told first.
// An error before a commit, undo or redo refuses it. Whoever was told before is told after, even then.
class TQuTxnObserver
{
public:
    explicit TQuTxnObserver(int priority = 0);
    TQuTxnObserver(const TQuTxnObserver&) = delete;
    TQuTxnObserver& operator=(const TQuTxnObserver&) = delete;
    virtual ~TQuTxnObserver();

    int GetPriority() const { return m_priority; }

    virtual JAxResult OnPreCommit(const TQuTxn&) { return JAxResult::Ok(); } // may still change the model
    virtual void OnPostCommit(const TQuTxn&) {}
    virtual void OnPreAbort(const TQuTxn& /*newest*/, uint32_t /*id: this one and everything since*/) {}
    virtual void OnPostAbort(uint32_t /*id*/) {}
    virtual JAxResult OnPreUndo(const TQuTxn&) { return JAxResult::Ok(); }
    virtual void OnPostUndo(const TQuTxn&) {}
    virtual JAxResult OnPreRedo(const TQuTxn&) { return JAxResult::Ok(); }
    virtual void OnPostRedo(const TQuTxn&) {}
    // The step was undone or redone, and nobody has seen that yet. An error puts the model back.
    virtual JAxResult OnCheckStep(const TQuTxn&) { return JAxResult::Ok(); }
    virtual void OnForget(const TQuTxn&) {} // it can no longer be undone or redone

private:
    int m_priority;
};

class TQuTxnMgr
{
public:
    // Opens a transaction inside the open ones. It stays open until it or one around it is committed or aborted.
    // Without a database it makes no undo step: what it changed stays, as if written outside of transactions.
    static JAxResult StartTxn(TQuDatabase* database, const std::wstring& name, uint32_t& id,
                              const TQuDatabase* origin = nullptr);
    static JAxResult CommitTxn(uint32_t id); // with all that are open inside it
    // Takes back an open transaction, or one committed inside an open one, and everything since: object ids included.
    static JAxResult AbortTxns(uint32_t id);

    // Opens a transaction inside the current one, to which AbortTxns can return.
    static JAxResult CheckPointTxn(uint32_t& id);
    static JAxResult WrapInUnidentifiedTxn(const std::function<JAxResult()>& action);
    // Changes the model only as long as the action runs, which writes it in another form. Nobody notices.
    static JAxResult WithChangeForNow(const std::function<void()>& change, const std::function<JAxResult()>& action);

    // Takes back the newest done transaction, or everything since the one with the id. With a database, only what
    // touched it counts. While a transaction is open, its own steps are undone and redone.
    // Who takes back a step in another window can bring it back there: that is its origin until he does.
    static JAxResult UndoTxn(uint32_t selector = kLastDoneTxn, const TQuDatabase* database = nullptr,
                             const TQuDatabase* origin = nullptr);
    static JAxResult RedoTxn(uint32_t selector = kLastUndoneTxn, const TQuDatabase* database = nullptr);

    // Taking back or bringing back a step takes others first. This is the first of them all, often the step itself.
    static const TQuTxn* GetFirstToUndo(const TQuTxn& step);
    static const TQuTxn* GetFirstToRedo(const TQuTxn& step);

    // --- Previews
    // A preview lies over all that the documents hold. Once it is complete it waits to be taken back, and records
    // nothing more. Before any other transaction starts, and before undo and redo, all that wait are taken back by
    // those who show them. Other previews may be made on top; those of one previewer lie together. Without a previewer
    // the preview is only aborted.
    static JAxResult StartPreview(TQuDatabase* database, const std::wstring& name, TQuPreviewer* previewer,
                                  uint32_t& id);
    static void CompletePreview(uint32_t id);
    static void TakeBackPreviews();
    static bool IsMakingPreview(); // what changes now is a part of it

    // --- What a document computes from others
    // It lies on top of the document's own steps, and is recorded apart from them. The next own step takes the record
    // in; undo and redo of its steps take it off, and so does computing anew. After an error nothing has been computed.
    static JAxResult Follow(TQuDatabase& database, const std::function<JAxResult()>& compute);

    static const TQuTxn* GetCurrentTxn(); // the innermost open one, or null; previews that wait don't count
    static uint32_t GetNewestId();        // of all transactions that there were
    static bool IsOpen(uint32_t id);
    // Undo steps, oldest first, and those that can be redone, next one last.
    static std::vector<const TQuTxn*> GetDoneTxns(const TQuDatabase* database = nullptr);
    static std::vector<const TQuTxn*> GetUndoneTxns(const TQuDatabase* database = nullptr);
    static void ClearTxns(const TQuDatabase& database);
    // As the document's next step will. Its objects then get the ids that they would have without the undone ones.
    static void DropUndone(const TQuDatabase& database);

    // Adds a step of the library's own to the open transaction; without one it is dropped, and the answer is false.
    static bool AddBulletin(std::unique_ptr<TQuTxnBulletin> bulletin);

private:
    static JAxResult Open(std::unique_ptr<TQuTxn> txn, uint32_t& id);
    static JAxResult CommitInnermost();
    static void TakeBackPreviewsFrom(size_t depth);
    static void TakeOffFollowing(const TQuDatabase& database);
    static void TakeOffFollowing(const TQuTxn& step); // of all that it touched
    static void DropUndone(std::vector<std::unique_ptr<TQuTxn>>& undone,
                           const std::vector<const TQuDatabase*>& changed);
};
