#pragma once

/// Everybody finds his own language in his own letters. In the order of `I18N::Language`.
inline constexpr const char* LanguageNames[] = {"English", "한국어", "Türkçe", "繁體中文", "日本語",
                                                "Русский", "简体中文", "Deutsch", "Español", "Português"};
