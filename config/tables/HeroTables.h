#pragma once

#include <tuple>

#include "config/Table.h"
#include "config/rows/EnemyRows.h"
#include "config/rows/HeroRows.h"

namespace config {

/// Heroes and which of them opens which.
class IHeroConfigExt {
public:
    virtual ~IHeroConfigExt() = default;
    /// Null when there is no such hero.
    virtual const IHeroConfig* GetOrDefault(const int& id) const = 0;
    /// With 0, the heroes that nobody has to open.
    virtual std::vector<int> GetUnlockHeroIdsByPreHeroId(int preHeroId) const = 0;
    /// The hero whose cleared run opens this one, or null.
    virtual const IHeroConfig* GetPreHero(int id) const = 0;
    virtual std::vector<const IHeroConfig*> GetHeroList(bool isPvp) const = 0;
    virtual std::vector<const IHeroConfig*> GetAllHeroList() const = 0;
};

template <class Row>
class HeroTable : public Table<Row, &Row::Id>, public IHeroConfigExt {
public:
    using Table<Row, &Row::Id>::Table;

    const Row* GetOrDefault(const int& id) const override { return Table<Row, &Row::Id>::GetOrDefault(id); }
    std::vector<int> GetUnlockHeroIdsByPreHeroId(int preHeroId) const override {
        std::vector<int> ids;
        for (const IHeroConfig* hero : this->DataList()) {
            if (hero->PreHero == preHeroId) ids.push_back(hero->Id);
        }
        return ids;
    }
    const IHeroConfig* GetPreHero(int id) const override {
        const IHeroConfig* hero = this->GetOrDefault(id);
        return hero ? this->GetOrDefault(hero->PreHero) : nullptr;
    }
    std::vector<const IHeroConfig*> GetHeroList(bool isPvp) const override {
        std::vector<const IHeroConfig*> heroes;
        for (const IHeroConfig* hero : this->DataList()) {
            if (hero->IfPvp == (isPvp ? 1 : 0)) heroes.push_back(hero);
        }
        return heroes;
    }
    std::vector<const IHeroConfig*> GetAllHeroList() const override {
        return {this->DataList().begin(), this->DataList().end()};
    }
};

class TbHero : public HeroTable<HeroData_Config> {
public:
    using HeroTable::HeroTable;
};

class TbHeroDataReview : public HeroTable<HeroDataReview_Config> {
public:
    using HeroTable::HeroTable;
};

class TbHeroUpgrade : public Table<HeroUpgrade_Config, &HeroUpgrade_Config::Level> {
public:
    using Table::Table;

    /// Of a hero's experience: level, what is left over, and the cost of the next step, 0 at the end.
    std::tuple<int, int, int> GetLevel_Current_MaxExp(int cups) const;
};

/// The enemies, and another player's hero while the duel mode fights it.
class TbEnemy : public Table<EnemyData_Config, &EnemyData_Config::Id> {
public:
    using Table::Table;

    /// Adds another player's hero under its user's id, before an enemy of the file with that id.
    const EnemyData_Config& AddPvpEnemyData(std::shared_ptr<EnemyPvpDataProperty> enemyDataProperty);
    void ClearPvpConfig();

    const EnemyData_Config* GetOrDefault(int id) const;
    const EnemyData_Config& Get(int id) const;
    const EnemyData_Config& operator[](int id) const { return Get(id); }

private:
    std::unordered_map<int, const EnemyData_Config*> m_Players;
};

class TBEntity : public Table<EntityDataConfig, &EntityDataConfig::Id> {
public:
    using Table::Table;
};

}  // namespace config
