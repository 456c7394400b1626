#!/usr/bin/env bash
# Photographs the game's screens in a language, and lists the texts that don't fit their control: tools/language_sheets de-de FOLDER
set -euo pipefail
cd "$(dirname "$0")/.."
language=${1:?one of content/Texts, such as de-de}
folder=${2:?a folder for the pictures}
game=${KORVANE:-./play}
languages=(us-en ko-kr tr-tr zh-tw ja-jp ru-ru zh-cn de-de es-es pt-pt)    # in the order of I18N::Language
number=$(printf '%s\n' "${languages[@]}" | grep -nx -- "$language" | cut -d: -f1)
mkdir -p "$folder"
work=$(mktemp -d)
trap 'rm -r "$work"' EXIT

# tour SCENE SECONDS: plays the steps that it reads, and takes a picture wherever one says "picture NAME".
tour() {
    local pictures=() at what name data="$work/$1"
    mkdir "$data"
    echo "{\"Language\": $((number - 1)), \"LanguageSet\": 1, \"LanguageSelected\": 1}" >"$data/settings.json"
    : >"$work/steps"
    while read -r at what name; do
        if [ "$what" = picture ]; then
            pictures+=(--screenshot "$folder/$language-$name.png@$at")
        else
            echo "$at $what $name" >>"$work/steps"
        fi
    done
    "$game" --scene "$1" --fast --seed 1 --seconds "$2" --data "$data" --input "$work/steps" --crowded "$work/crowded" "${pictures[@]}" \
        2>"$work/log" || { cat "$work/log" >&2; exit 1; }
    grep 'No control' "$work/log" >&2 || true    # a step that found nothing to touch
    sed "s/^/$1: /" "$work/crowded"
}

tour Start 40 <<'STEPS'
3 tap ClaimButton
4.2 tap SkillsButton
5 tap ToughSkinButton
5.6 drag HardBulletButton 500,1000 0.3
8 tap BackButton
9 tap CharacterUpgradeButton
10.2 tap BackButton
11 tap ShopButton
12.2 tap BackButton
13 tap OptionsButton
14.2 tap TypeSelector/Values/NextButton
15 tap TypeSelector/Values/NextButton
15.6 tap TypeSelector/Values/NextButton
16.4 tap TypeSelector/Values/NextButton
17 tap BackButton
18 tap EquipmentsButton
19 tap TutorialNextButton
19.5 tap TutorialNextButton
20 tap TutorialNextButton
20.5 tap TutorialNextButton
21 tap TutorialNextButton
21.5 tap TutorialNextButton
22 tap TutorialNextButton
24 tap PrimaryWeaponButton
25.2 tap Weapon_Glock17
26.2 tap ConfirmBackButton
27 tap SelectBackButton
28 tap Perks/Column/Head/BackButton
29 tap PlayButton
30.2 tap ObjectiveTab
32 tap StealthTab
33 tap ZombieTab
34 tap ClassicTab
35 tap BodycountButton
36.2 tap EasyButton
37.2 tap NextButton
STEPS
