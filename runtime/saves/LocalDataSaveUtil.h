#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <set>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/data/Salvage.h"
#include "runtime/saves/ObjectStream.h"

namespace runtime {

/// The saves of the game: one value for each key, in the player's folder. A save has reached the disk when it returns
/// true.
///
/// - Numbers, bools and texts come back as they are, or as 0, false, "" when there is none. Records, lists and maps are
///   optional; fields that a stored record lacks keep their construction values.
/// - Whenever the program dies, the value before or the new one is there, whole.
/// - `UnsavedValues` keeps what the disk refuses until it is written. The game goes on with it as if it were saved;
///   nobody else has to try again, or to tell the player.
/// - A damaged value counts as none. Its file is kept beside it, and `TakeDamaged` tells of it. One that can't be read
///   at the moment counts as none, too, but it may be whole: nothing takes its place as long as the program runs.
/// - Keys are plain file names. Others are refused with an error line.
///
/// The files of key K: "/Extensions/K.dat" holds the name N of the value's type, "/DataType/K.N" the value, both as
/// `ObjectStream` says; what is no basic value is JSON text. Values of an earlier type stay on disk, unused. Where the
/// name is lost, as in half a backup, the value counts all the same.
class LocalDataSaveUtil {
public:
    template <class T>
    static constexpr bool IsBasicType() {
        return ObjectStream::IsBasicType<T>();
    }
    /// What `GetData` gives.
    template <class T>
    using Got = std::conditional_t<ObjectStream::IsBasicType<T>(), T, std::optional<T>>;

    template <class T>
    static bool SetData(const std::string& dataName, const T& data) {
        if constexpr (std::is_convertible_v<T, std::string_view>) {
            return Save(dataName, "String", ObjectStream::Write(std::string_view(data)));
        } else if constexpr (IsBasicType<T>()) {
            return Save(dataName, TypeNameOf<T>(), ObjectStream::Write(data));
        } else {
            return Save(dataName, TypeNameOf<T>(), ObjectStream::Write(engine::ToJson(data).Write()));
        }
    }
    template <class T>
    static Got<T> GetData(const std::string& dataName) {
        Got<T> data{};
        Load(dataName, TypeNameOf<T>(), [&data](const std::string& bytes) {
            if constexpr (IsBasicType<T>()) {
                data = ObjectStream::Read<T>(bytes);
            } else {
                data = engine::FromJson<T>(engine::Json::Parse(ObjectStream::ReadText(bytes)));
            }
        });
        return data;
    }
    /// Of a record, as much as can be read: for what is worth more than one bad value in it. The rest joins `lost`,
    /// "Deck.Cards[3]". Whoever goes on with what is left calls `KeepDamaged` before he saves it.
    template <class T>
    static std::optional<T> GetReadable(const std::string& dataName, std::vector<std::string>& lost) {
        std::optional<T> data;
        Load(dataName, TypeNameOf<T>(), [&](const std::string& bytes) {
            data = engine::Salvage<T>(engine::Json::Parse(ObjectStream::ReadText(bytes)), lost);
        });
        return data;
    }
    /// Keeps a copy of the file beside it. `TakeDamaged` tells of the parts that are lost by their beginnings,
    /// "key.Deck".
    static void KeepDamaged(const std::string& dataName, const std::vector<std::string>& lost);
    /// The same for a value that is sound: before somebody saves less than was in it.
    static void KeepCopy(const std::string& dataName);
    static bool DataExist(const std::string& dataName);
    /// The stored type name; empty when there is no value, or nothing tells which of several it is.
    static std::string DataExistAndGetValue(const std::string& dataName);
    /// What the disk refuses to delete stays, with an error line.
    static void Delete(const std::string& dataName);
    static void DeleteAllData();

    /// The keys whose value turned out to be damaged since the last call, for whoever tells the player; each once.
    static std::set<std::string> TakeDamaged();

    // The same on every platform
    template <class T>
    static bool SetDataByPlatform(const std::string& dataName, const T& data) {
        return SetData(dataName, data);
    }
    template <class T>
    static Got<T> GetDataByPlatform(const std::string& dataName) {
        return GetData<T>(dataName);
    }
    static bool DataExistByPlatform(const std::string& dataName) { return DataExist(dataName); }
    static void DeleteDataByPlatform(const std::string& dataName) { Delete(dataName); }
    static void DeleteDataByCacheRoleId(const std::string& dataName) { Delete(dataName); }

    // Values that belong to an account. Nobody logged in: an error line, and nothing happens.
    struct Account {
        bool IsLogin = false;
        std::optional<std::int32_t> Id;  ///< none while the server hasn't told
    };
    /// Whoever knows the account registers here. Without it these operations do nothing.
    static inline std::function<Account()> CurrentAccount;

    template <class T>
    static bool SetRoleData(const std::string& dataName, const T& data) {
        const auto key = RoleKey(dataName, "保存");
        return key && SetData(*key, data);
    }
    template <class T>
    static Got<T> GetRoleData(const std::string& dataName) {
        const auto key = RoleKey(dataName, "读取");
        return key ? GetData<T>(*key) : Got<T>{};
    }
    static bool RoleDataExist(const std::string& dataName);
    static void DeleteRoleData(const std::string& dataName);

    // Values that came with the program
    static std::string ReadOnlyDataExistAndGetValue(const std::string& dataName);
    /// As it is stored, or nothing.
    static std::string GetReadOnlyPvpStr(const std::string& dataName);

private:
    template <class T>
    static std::string TypeNameOf() {
        if constexpr (IsBasicType<T>()) {
            return ObjectStream::NameOf<T>();
        } else if constexpr (engine::DescribedRecord<T>) {
            return engine::RecordTypeOf<T>().Name();
        } else if constexpr (engine::types::MapLike<T>) {
            return "Dictionary";
        } else if constexpr (requires { std::tuple_size<T>::value; }) {
            return "Array";
        } else {
            return "List";
        }
    }
    friend class UnsavedValues;
    static bool Save(const std::string& dataName, const std::string& typeName, const std::string& bytes);
    /// Throws when the disk refuses.
    static void Write(const std::string& dataName, const std::string& typeName, const std::string& bytes);
    static void Load(const std::string& dataName, const std::string& wantedType,
                     const std::function<void(const std::string& bytes)>& read);
    static std::optional<std::string> RoleKey(const std::string& dataName, const char* purpose,
                                              bool tellsPlayer = false);

    static inline std::set<std::string> s_Damaged;
};

}  // namespace runtime
