// For browsers that can't read the game's scripts: written so that every one reads it. Rounded corners at the start of
// a line came with Chrome 89 and iOS 15, the oldest ones that play.
if (!window.CSS || !CSS.supports('border-start-start-radius', '0')) {
  var notice = document.createElement('div');
  notice.textContent = '请更新系统或浏览器';
  notice.style.cssText =
    'position:fixed;top:0;left:0;width:100%;height:100%;padding-top:45%;' +
    'background:#0b1a21;color:#fff5e3;font:18px sans-serif;text-align:center';
  document.body.appendChild(notice);
}
