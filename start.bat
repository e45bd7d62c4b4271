@echo off
rem Starts Kelvora from its own folder, wherever that is. The window stays open when something went wrong.
chcp 65001 >nul
pushd "%~dp0"
where npm.cmd >nul 2>nul
if errorlevel 1 (
  echo Для Kelvora нужен Node.js: установите его с https://nodejs.org и запустите start.bat снова.
  pause
  exit /b 1
)
call npm.cmd start
if errorlevel 1 pause
popd
