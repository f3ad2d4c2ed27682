/*
 * Holds one fixed store configuration as JSON text, so that tests can write their expected sums as
 * plain numbers. Its lists are tied together by item_id: one gives price and rewards, one the look
 * in the shop, and the offer lists say when and where a product is put forward. ShopTest hands the
 * text to GiveConfig in its constructor, before any game is opened, and single tests then give
 * smaller pieces on top. An id that changes in one list has to change in the others too.
 */
#pragma once

// A shop of the tests' own, for `GiveConfig`: its goods, prices and offers stay, whatever ships.

namespace Lexmoor {

// Tests depend on these values. Item 101 brings 250 gold, so a player with 100 ends at 350; item
// 102 brings the 550 expected in the inbox. Paths such as 101_coins_1__coins join the id, the
// product's name and its store_visuals, so renaming any of them breaks the taps. Item 402 is
// expected last in the list: its display_order of 12 is the highest among products with display
// data, since 501 has 13 but no such row. The level rules of the offers begin at 28, above the 20
// at which the tests open the shop.
constexpr const char* kShop = R"({"store_v11": {
    "items": [
        {"item_id": 601, "enabled": true, "store_id": "offer_starter", "price": "1.99",
         "tracking_info": "offer_starter", "display_order": 1, "rewards": {"gold": 1000, "hint_power_up": 5}},
        {"item_id": 602, "enabled": true, "store_id": "offer_coins", "price": "0.99",
         "tracking_info": "offer_coins", "display_order": 1, "rewards": {"gold": 500}},
        {"item_id": 201, "enabled": true, "store_id": "bundle_starter", "price": "2.99",
         "tracking_info": "bundle_starter", "display_order": 2, "rewards": {"gold": 500, "hint_power_up": 3}},
        {"item_id": 202, "enabled": true, "store_id": "bundle_big", "price": "9.99",
         "tracking_info": "bundle_big", "display_order": 3, "rewards": {"gold": 2000, "hint_power_up": 10}},
        {"item_id": 101, "enabled": true, "store_id": "coins_1", "price": "0.99",
         "tracking_info": "coins_1", "display_order": 4, "rewards": {"gold": 250}},
        {"item_id": 102, "enabled": true, "store_id": "coins_2", "price": "1.99",
         "tracking_info": "coins_2", "display_order": 5, "rewards": {"gold": 550}},
        {"item_id": 103, "enabled": true, "store_id": "coins_3", "price": "4.99",
         "tracking_info": "coins_3", "display_order": 6, "rewards": {"gold": 1500}, "most_popular": true},
        {"item_id": 104, "enabled": true, "store_id": "coins_4", "price": "9.99",
         "tracking_info": "coins_4", "display_order": 7, "rewards": {"gold": 3200}},
        {"item_id": 105, "enabled": true, "store_id": "coins_5", "price": "19.99",
         "tracking_info": "coins_5", "display_order": 8, "rewards": {"gold": 7000}},
        {"item_id": 211, "enabled": true, "store_id": "hints_12", "price": "1.99",
         "tracking_info": "hints_12", "display_order": 9, "rewards": {"hint_power_up": 12}},
        {"item_id": 303, "enabled": true, "store_id": "wheel_tickets_5", "price": "1.99",
         "tracking_info": "wheel_tickets_5", "display_order": 10, "rewards": {"vip_wheel_ticket": 5}},
        {"item_id": 301, "enabled": true, "store_id": "no_ads", "price": "4.99",
         "tracking_info": "no_ads", "display_order": 11, "rewards": {"no_ads": 1}},
        {"item_id": 402, "enabled": true, "store_id": "fireflies_2", "price": "1.99",
         "tracking_info": "fireflies_2", "display_order": 12, "rewards": {"firefly_power_up": 15}},
        {"item_id": 501, "enabled": true, "store_id": "tile_opal", "price": "1.99",
         "tracking_info": "tile_opal", "display_order": 13, "rewards": {"tile_opal": 1}}],
    "store_items_display_data": [
        {"item_id": 601, "title": "store.offer_starter", "image": "store/offer_starter",
         "store_visuals": "offer", "map_image": "store/offer_starter", "popup_visuals": "default"},
        {"item_id": 602, "title": "store.offer_coins", "image": "store/offer_coins",
         "store_visuals": "offer", "map_image": "store/offer_coins", "popup_visuals": "default"},
        {"item_id": 201, "title": "store.bundle_starter", "image": "store/bundle_starter",
         "store_visuals": "bundle", "popup_visuals": "default"},
        {"item_id": 202, "title": "store.bundle_big", "image": "store/bundle_big",
         "store_visuals": "best_bundle", "popup_visuals": "default"},
        {"item_id": 101, "title": "store.coins_1", "image": "store/coins_1",
         "store_visuals": "coins", "popup_visuals": "default"},
        {"item_id": 102, "title": "store.coins_2", "image": "store/coins_2",
         "store_visuals": "coins", "popup_visuals": "default"},
        {"item_id": 103, "title": "store.coins_3", "image": "store/coins_3",
         "store_visuals": "coins", "popup_visuals": "default"},
        {"item_id": 104, "title": "store.coins_4", "image": "store/coins_4",
         "store_visuals": "coins", "popup_visuals": "default"},
        {"item_id": 105, "title": "store.coins_5", "image": "store/coins_5",
         "store_visuals": "coins", "popup_visuals": "default"},
        {"item_id": 211, "title": "store.hints_12", "image": "store/hints_12",
         "store_visuals": "boosters", "popup_visuals": "default"},
        {"item_id": 303, "title": "store.wheel_tickets_5", "image": "store/wheel_tickets_5",
         "store_visuals": "extras", "popup_visuals": "default"},
        {"item_id": 301, "title": "store.no_ads", "image": "store/no_ads",
         "store_visuals": "extras", "popup_visuals": "default"},
        {"item_id": 402, "title": "store.fireflies_2", "image": "store/fireflies_2",
         "store_visuals": "fireflies", "popup_visuals": "default"}],
    "store_globals": {"store_packs": [101, 102, 103, 104, 105], "folded_mode_active": true},
    "offers_globals": [
        {"key": "max_offers", "value": 3},
        {"key": "purchase_cooldown", "value": 86400},
        {"key": "enabled_groups", "value": [1]},
        {"key": "offer_button_criteria", "value": [{"type": "item_id", "config": 601}]}],
    "offers_config": [
        {"item_id": 601, "group": 1, "purchase_limit": 1, "duration": 172800, "cooldown": 604800,
         "rules": [{"level": {"relation": ">=", "value": 28}}]},
        {"item_id": 602, "group": 1, "duration": 7200, "cooldown": 259200,
         "rules": [{"level": {"relation": ">=", "value": 45}}]},
        {"item_id": 301, "group": 2, "purchase_limit": 1, "rules": [{"level": {"relation": ">=", "value": 75}}]}],
    "offers_spots": [
        {"spot_id": "map_offer", "spot_priority": 1, "spot_type": "open_map",
         "criteria": [{"type": "item_id", "config": 601}], "rules": []}]
}})";

} // namespace Lexmoor
