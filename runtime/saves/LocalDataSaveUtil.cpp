/*
 * Keeps each value as two files under its key, one with the type's name and one with the bytes.
 * `Save` goes through `Write`; when that throws, the bytes move to `UnsavedValues`, which
 * `DataExist`, `DataExistAndGetValue` and `Load` ask before they look at the disk. `Load` settles
 * the type first, then fetches the bytes and hands them to a callback; an `Error` thrown there
 * marks the value as damaged. The role operations only put the account's id before the key and
 * then go the same way, while the read-only ones look in the shipped folder and know nothing of
 * unsaved values.
 */
#include "runtime/saves/LocalDataSaveUtil.h"

#include "boot/launch/Launch.h"
#include "engine/core/Application.h"
#include "engine/core/Error.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Program.h"
#include "runtime/forms/UIExtension.h"
#include "runtime/saves/UnsavedValues.h"

namespace runtime {

namespace {

using engine::Files;

void LogError(const std::string& text) {
    engine::Log::Write(engine::LogLevel::Error, text);
}

/// Whether it can be part of a file name in the two folders.
bool IsName(const std::string& text) {
    // A slash would put the file into a subfolder, where `StoredTypes` doesn't look.
    if (engine::IsSafeFileName(text) && text.find('/') == std::string::npos) return true;
    LogError("'" + text + "' can't name a saved value");
    return false;
}

std::string TypeFile(const std::string& root, const std::string& dataName) {
    return root + "/Extensions/" + dataName + ".dat";
}
std::string ValueFile(const std::string& dataName, const std::string& typeName) {
    return "/DataType/" + dataName + "." + typeName;
}

/// The types of which there are values of that name; those that were set aside don't count.
std::vector<std::string> StoredTypes(const std::string& root, const std::string& dataName) {
    // For "Deck", the file "Deck.List" gives "List". "Decks.List" fails at the dot after the key,
    // and "Deck.List.x" is skipped because a dot is left in the rest. If the folder can't be
    // listed, the error is logged and what was found so far is returned.
    std::vector<std::string> types;
    try {
        for (const std::string& file : Files::List(root + "/DataType")) {
            const std::string name = Files::NameOf(file);
            if (!name.starts_with(dataName + ".")) continue;
            std::string type = name.substr(dataName.size() + 1);
            if (type.find('.') == std::string::npos) types.push_back(std::move(type));
        }
    } catch (const engine::Error& why) {
        LogError(why.what());
    }
    return types;
}

/// A value is worth more than its type's name: when that is lost, and only one value is there, it is the one.
std::string ReadTypeName(const std::string& root, const std::string& dataName) {
    if (!IsName(dataName)) return {};
    try {
        if (Files::Exists(TypeFile(root, dataName))) {
            const std::string typeName = ObjectStream::ReadText(Files::Read(TypeFile(root, dataName)));
            // The name becomes part of a path, so it has to pass the same test as a key. One that
            // fails is treated like a lost one, and the listing below decides.
            if (IsName(typeName)) return typeName;
        }
    } catch (const engine::Error& why) {
        LogError(std::string("GetData Error:") + why.what());
    }
    // With only "K.Int32" there the answer is "Int32"; with "K.String" beside it nothing tells
    // which one counts, and the answer is empty.
    const std::vector<std::string> types = StoredTypes(root, dataName);
    return types.size() == 1 ? types.front() : "";
}

// Logs instead of throwing, so that callers who delete several files go on after one that the disk
// refuses.
void Remove(const std::string& file) {
    try {
        Files::Delete(file);
    } catch (const engine::Error& why) {
        LogError(why.what());
    }
}

/// Null when the disk has it, or there is none.
const UnsavedValues::Stored* Unsaved(const std::string& dataName) {
    const auto* all = engine::Find<UnsavedValues>();
    return all ? all->Find(dataName) : nullptr;
}

std::string ShippedFolder() {
    return engine::Program::ReadOnlyFolder() + "/LocalData";
}

}  // namespace

// A refused key gives an error line, but when `IsSecond()` holds, false is the only sign: nothing
// is written, and nothing goes to `UnsavedValues` either.
bool LocalDataSaveUtil::Save(const std::string& dataName, const std::string& typeName, const std::string& bytes) {
    if (!IsName(dataName) || boot::Launch::IsSecond()) return false;
    try {
        Write(dataName, typeName, bytes);
    } catch (const engine::Error& why) {
        LogError("'" + dataName + "' could not be saved: " + why.what());
        // From here on `Load` gives these bytes, though the disk may still hold an older value.
        engine::Get<UnsavedValues>().Keep(dataName, {typeName, bytes});
        return false;
    }
    // Has to follow every successful write: `Load` prefers the unsaved bytes, so an older value
    // left there would hide the one just written.
    if (auto* unsaved = engine::Find<UnsavedValues>()) unsaved->Forget(dataName);
    return true;
}

void LocalDataSaveUtil::Write(const std::string& dataName, const std::string& typeName, const std::string& bytes) {
    const auto* unsaved = engine::Find<UnsavedValues>();
    // After `Load` failed to read the file, its content may still be good. Throwing here keeps it
    // from being replaced and makes `Save` hold the new value in memory.
    if (unsaved && unsaved->IsProtected(dataName)) throw engine::Error("nobody could read what is there");
    const std::string& root = engine::Program::PersistentFolder();
    const std::string typeFile = TypeFile(root, dataName), type = ObjectStream::Write(typeName);
    // In this order a value of another type counts from the moment at which it is there.
    Files::WriteWhole(root + ValueFile(dataName, typeName), bytes);
    // If the program dies before this line, "K.dat" still says "Int32" and leads to the old
    // "K.Int32", although "K.String" is already there. When the type is the same as before, the
    // name file isn't written again.
    if (!Files::Exists(typeFile) || Files::Read(typeFile) != type) Files::WriteWhole(typeFile, type);
}

// Calls `read` at most once, and not at all when there is no value or it can't be fetched, so
// callers must set their default beforehand.
void LocalDataSaveUtil::Load(const std::string& dataName, const std::string& wantedType,
                             const std::function<void(const std::string& bytes)>& read) {
    if (!DataExist(dataName)) return;
    std::string typeName = DataExistAndGetValue(dataName);
    // Happens when several types are stored and no name file chooses: with "K.Int32" and
    // "K.String", whoever asks for an int gets the first.
    if (typeName.empty()) typeName = wantedType;  // only its name is lost
    const std::string& root = engine::Program::PersistentFolder();
    const std::string value = ValueFile(dataName, typeName);
    const auto* unsaved = Unsaved(dataName);
    // A name file alone is enough for `DataExist`, so the value itself is checked here.
    if (!unsaved && !Files::Exists(root + value)) {
        LogError("Doesn't Exit:" + value);
        return;
    }
    std::string bytes;
    try {
        bytes = unsaved ? unsaved->bytes : Files::Read(root + value);
    } catch (const engine::Error& why) {
        LogError(std::string("GetData Error:") + why.what());
        // Failing to read says nothing about the content, so the value isn't reported as damaged;
        // it is only shielded from `Write`.
        engine::Get<UnsavedValues>().Protect(dataName);
        return;
    }
    try {
        read(bytes);
    } catch (const engine::Error& why) {
        LogError(std::string("GetData Error:") + why.what());
        // A stored text that is asked for as an int throws in `read`, yet the file is sound and
        // must stay where it is.
        if (typeName != wantedType) return;  // asked for as something that it never was
        // Noted before the file is moved, so that the player hears of it even if moving fails. In
        // that case the name file stays as well, since the line that removes it is skipped.
        s_Damaged.insert(dataName);
        try {
            LogError("The damaged value is kept as " + Files::SetAside(root + value));
            Remove(TypeFile(root, dataName));  // there is no value of that name any more
        } catch (const engine::Error& stuck) {
            LogError(stuck.what());
        }
    }
}

void LocalDataSaveUtil::KeepDamaged(const std::string& dataName, const std::vector<std::string>& lost) {
    for (const std::string& part : lost) {
        LogError("GetData Error:" + dataName + "." + part + " can't be used");
        // "Deck.Cards[3]" and "Deck.Name" both become "key.Deck", which the set holds once. An
        // empty part stands for the whole value and gives the bare key.
        s_Damaged.insert(part.empty() ? dataName : dataName + "." + part.substr(0, part.find_first_of(".[")));
    }
    KeepCopy(dataName);
}

void LocalDataSaveUtil::KeepCopy(const std::string& dataName) {
    const std::string& root = engine::Program::PersistentFolder();
    // Copies every stored type, not just the one that counts; a copy that fails doesn't stop the
    // others.
    for (const std::string& type : StoredTypes(root, dataName)) {
        try {
            const std::string copy = Files::CopyAside(root + ValueFile(dataName, type));
            engine::Log::Write(engine::LogLevel::Warning, "The old value is kept as " + copy);
        } catch (const engine::Error& stuck) {
            LogError(stuck.what());
        }
    }
}

bool LocalDataSaveUtil::DataExist(const std::string& dataName) {
    if (!IsName(dataName)) return false;
    const std::string& root = engine::Program::PersistentFolder();
    return Unsaved(dataName) || Files::Exists(TypeFile(root, dataName)) || !StoredTypes(root, dataName).empty();
}

std::string LocalDataSaveUtil::DataExistAndGetValue(const std::string& dataName) {
    const auto* unsaved = Unsaved(dataName);
    return unsaved ? unsaved->typeName : ReadTypeName(engine::Program::PersistentFolder(), dataName);
}

void LocalDataSaveUtil::Delete(const std::string& dataName) {
    if (!IsName(dataName)) return;
    const std::string& root = engine::Program::PersistentFolder();
    // Otherwise `DataExist` would go on finding the value in memory after its files are gone.
    if (auto* unsaved = engine::Find<UnsavedValues>()) unsaved->Forget(dataName);
    // Values of earlier types have to go too: if "K.Int32" were left alone, `ReadTypeName` would
    // take it for the current value.
    for (const std::string& type : StoredTypes(root, dataName)) Remove(root + ValueFile(dataName, type));
    Remove(TypeFile(root, dataName));  // a value without it would still count
}

void LocalDataSaveUtil::DeleteAllData() {
    if (auto* unsaved = engine::Find<UnsavedValues>()) unsaved->ForgetAll();
    for (const char* folder : {"/Extensions", "/DataType"}) {
        for (const std::string& file : Files::List(engine::Program::PersistentFolder() + folder)) Remove(file);
    }
}

std::set<std::string> LocalDataSaveUtil::TakeDamaged() {
    return std::exchange(s_Damaged, {});
}

// For account 42, "Deck" becomes "42_Deck". Without an id it gives nothing and logs one of two
// texts, for not being logged in or for an id that the server hasn't told; `purpose` is the verb
// in the middle of the sentence. If `CurrentAccount` isn't set, it gives nothing without a line.
std::optional<std::string> LocalDataSaveUtil::RoleKey(const std::string& dataName, const char* purpose,
                                                      bool tellsPlayer) {
    if (!CurrentAccount) return {};
    const Account account = CurrentAccount();
    if (account.IsLogin && account.Id) return std::to_string(*account.Id) + "_" + dataName;
    const std::string start = account.IsLogin ? "mainServerData null 无法" : "当前还未登录,无法";
    const std::string text = start + purpose + "数据";
    LogError(text + (account.IsLogin ? ":" : "：") + dataName);
    if (tellsPlayer) UIExtension::OpenTips(text + "：" + dataName);
    return {};
}

// False also means that there is no account to ask for; only then a tip opens for the player.
bool LocalDataSaveUtil::RoleDataExist(const std::string& dataName) {
    const auto key = RoleKey(dataName, "读取", true);
    return key && DataExist(*key);
}

void LocalDataSaveUtil::DeleteRoleData(const std::string& dataName) {
    if (const auto key = RoleKey(dataName, "删除")) Delete(*key);
}

std::string LocalDataSaveUtil::ReadOnlyDataExistAndGetValue(const std::string& dataName) {
    return ReadTypeName(ShippedFolder(), dataName);
}

std::string LocalDataSaveUtil::GetReadOnlyPvpStr(const std::string& dataName) {
    const std::string typeName = ReadOnlyDataExistAndGetValue(dataName);
    if (typeName.empty()) return {};
    const std::string value = ValueFile(dataName, typeName);
    if (!Files::Exists(ShippedFolder() + value)) {
        LogError("Doesn't Exit:" + value);
        return {};
    }
    try {
        // Only a stored text gets through: a number makes `ReadText` throw, and the result is
        // empty, as for a missing file.
        return ObjectStream::ReadText(Files::Read(ShippedFolder() + value));
    } catch (const engine::Error& why) {
        LogError(std::string("GetData Error:") + why.what());
        return {};
    }
}

}  // namespace runtime
